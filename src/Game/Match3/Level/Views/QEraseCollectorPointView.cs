namespace QMatch3;

/// <summary>The sign where things to bring down leave the board. It lies between the ground and the pieces.</summary>
public sealed class QEraseCollectorPointView : Component
{
    const int Order = 51;

    protected override void OnStarted()
    {
        Node.SortingLayer = SortingLayer.Element;
        Node.SortingOrder = Order;
    }
}
