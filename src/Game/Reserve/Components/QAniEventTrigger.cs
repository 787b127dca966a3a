namespace FernWick.Game;

/// <summary>Lets a clip put a number on the event bus.</summary>
public sealed class QAniEventTrigger : QComponentBase
{
    public void RaiseAniEvent(int value) => Send(GameEvents.AniEvent.Create(value, 0, "", null));
}
