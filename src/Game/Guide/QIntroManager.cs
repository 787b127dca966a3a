namespace FernWick.Game;

/// <summary>Knows which lesson of the tutorial runs.</summary>
public sealed partial class QIntroManager
{
    public bool IsIntroRunning { get; internal set; }
}
