namespace QMatch3;

/// <summary>A number of one or two digits made of pictures.</summary>
public sealed class QEraseNumView : Component
{
    const string Digits = "Match3/Texture/elements/m3_num_";

    public Image tenDigit = null!, unitDigit = null!;

    public void SetNum(int num)
    {
        num = Math.Max(num, 0);
        bool isOne = num < 11;                      // ten is one picture
        tenDigit.Node.SetActive(!isOne);
        Show(unitDigit, isOne ? num : num % 10);
        if (isOne)
        {
            unitDigit.Node.LocalPosition = Vector2.Zero;
            return;
        }
        Show(tenDigit, num / 10);
        tenDigit.Node.LocalPosition = new(-unitDigit.Node.Size.X / 2, 0);
        unitDigit.Node.LocalPosition = new(tenDigit.Node.Size.X / 2, 0);
    }

    static void Show(Image digit, int number)
    {
        digit.SetPicture(Digits + number);
        digit.SetNativeSize();
    }
}
