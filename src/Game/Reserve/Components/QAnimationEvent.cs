namespace FernWick.Game;

/// <summary>Lets a clip run callbacks that the code has added, by their number.</summary>
public sealed class QAnimationEvent : Component
{
    readonly List<Action?> callbackList = [];

    public void AddEvent(Action? callback) => callbackList.Add(callback);
    public void ClearEvent() => callbackList.Clear();
    public void LinkEvent(int index) => callbackList.ElementAtOrDefault(index)?.Invoke();
}
