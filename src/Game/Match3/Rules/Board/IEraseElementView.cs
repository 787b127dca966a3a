namespace QMatch3;

/// <summary>Whatever shows a piece on the screen. A headless board has none.</summary>
public interface IEraseElementView
{
    /// <summary>The piece has become another kind where it is, maybe in the middle of a fall.</summary>
    void KindChanged();
}
