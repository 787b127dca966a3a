namespace QMatch3;

/// <summary>A picture that is moved over the board.</summary>
public sealed class QM3GameMoveObject : QComponentBase
{
    public Node transform = null!;
    public Image icon = null!;

    public void SetActive(bool active) => Node.SetActive(active);
    public void SetOrderLay(int order) => icon.Node.SortingOrder = order;
}
