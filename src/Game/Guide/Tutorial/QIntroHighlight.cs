namespace FernWick.Game;

/// <summary>Marks what steps of the tutorial point at.</summary>
public sealed class QIntroHighlight : QComponentBase
{
    public List<string> bindIntroSteps = [];
}
