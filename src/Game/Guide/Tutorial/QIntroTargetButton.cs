namespace FernWick.Game;

/// <summary>Tells the tutorial when the button is pressed that its steps wait for. The button's own action runs first.</summary>
public sealed class QIntroTargetButton : QComponentBase
{
    public string[] bindIntroSteps = [];

    protected override void OnStarted()
    {
        if (Get<Button>() is { } button) button.Clicked += OnClick;
        if (Get<QSelectableUnit>() is { Enabled: true } unit) unit.clickCallback = OnClick;
    }

    public void OnClick() => Send(GameEvents.IntroClickTarget.Create(bindIntroSteps, false));
}
