namespace FernWick.Game;

/// <summary>Tells the tutorial when the button is pressed that its steps wait for.</summary>
public sealed class QIntroTargetButton : QComponentBase
{
    public string[] bindIntroSteps = [];

    protected override void OnStarted()
    {
        if (Get<Button>() is { } button) button.Clicked += OnClick;
    }

    public void OnClick() => Send(GameEvents.IntroClickTarget.Create(bindIntroSteps, false));
}
