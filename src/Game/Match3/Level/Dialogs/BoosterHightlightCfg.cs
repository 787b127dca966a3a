namespace QMatch3;

/// <summary>A booster's button, or one of its choices.</summary>
public enum BoosterPositionType { MAIN, SUB_1, SUB_2 }

/// <summary>Binds a booster of the level to the steps of the tutorial that explain it.</summary>
/// <remarks>The boosters that are chosen before the level have <see cref="QM3StartBaseDialog.BoosterHightlightCfg"/>.</remarks>
public sealed class BoosterHightlightCfg
{
    public string boosterName = "";
    public BoosterPositionType type;
    public string[] introSteps = [];

    public void Mark(QM3BoosterBtn button)
    {
        Node part = type == BoosterPositionType.MAIN ? button.Node : button.GetSubBooster(type - BoosterPositionType.SUB_1);
        part.GetOrAdd<QIntroHighlight>().bindIntroSteps = [.. introSteps];
        (part.GetBelow<Button>(inactiveToo: true)?.Node ?? part).GetOrAdd<QIntroTargetButton>().bindIntroSteps = introSteps;
    }
}
