namespace FernWick.Game;

/// <summary>Tells for a moment that a level is lost.</summary>
public sealed class QM3_Level_Failed_Dialog : QGameDialogBase
{
    public Node normal = null!, unlimited = null!;

    public void Init(float showtime, bool isUnlimited, Action? callback)
    {
        normal.SetActive(!isUnlimited);
        unlimited.SetActive(isUnlimited);
        Delay(showtime, () =>
        {
            OnClose();
            callback?.Invoke();
        });
    }
}
