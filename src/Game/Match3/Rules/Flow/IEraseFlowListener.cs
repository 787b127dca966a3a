namespace QMatch3;

/// <summary>Learns how a page went on.</summary>
public interface IEraseFlowListener
{
    void EraseEnd(EraseEndType type);

    /// <summary>The board has settled and the player may act.</summary>
    void WaitForInput();
}
