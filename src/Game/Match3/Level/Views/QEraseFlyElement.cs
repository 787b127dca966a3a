namespace QMatch3;

/// <summary>The picture of a piece that hops off the board, with its shadow below.</summary>
public sealed class QEraseFlyElement : QComponentBase
{
    public const string IconPath = "Match3/Texture/elements/";
    const float TowelLayerSeconds = 0.15f;

    public Image mainIcon = null!, shadowIcon = null!;

    public void SetElement(QEraseElement e)
    {
        string picture = e.group == QElementGroup.STATUE ? "STATUE_DIAMOND" : e.resource;
        if (e.name == QElementName.TOWEL)
        {
            int color = e.GetCommonValue(QEraseElement.CommonIntKey.COLOR);
            picture = e.resource + Enum.GetNames<RainBowColor>()[color];
            SetSortingOrder(SortingLayer.Element, QEraseDefine.GetTowelColors()[color - 1] + 100);
            Delay(TowelLayerSeconds, () => SetSortingOrder(SortingLayer.GameUI, 1000));
        }
        else SetSortingOrder(SortingLayer.GameUI, 1000);
        mainIcon.SetPicture(IconPath + picture);
        shadowIcon.SetPicture(IconPath + picture);
    }

    public void SetSortingOrder(SortingLayer layer, int order)
    {
        (mainIcon.Node.SortingLayer, mainIcon.Node.SortingOrder) = (layer, order);
        (shadowIcon.Node.SortingLayer, shadowIcon.Node.SortingOrder) = (layer, order - 1);
    }

    /// <summary>Rises to that height and comes down again, growing on the way; its shadow shrinks meanwhile.</summary>
    public void FlyUpWithDuration(float duration, float height) =>
        Tween.Value(0, 1, duration, t =>
        {
            float h = -4 * height * t * (t - 1);
            mainIcon.Node.Scale = new(1 + h / 1000);
            mainIcon.Node.LocalPosition = new(0, h);
            shadowIcon.Node.Scale = new(1 - h / 1500);
        }, owner: Node);
}
