namespace FernWick.Game;

/// <summary>Lets a clip run methods that the template names, by their number: those of the children of its node "_events".</summary>
public sealed class QAnimCallDeliver : Component
{
    public BoundCall[] _events = null!;

    public void CallByIndex(int index) => _events.ElementAtOrDefault(index)?.action?.Invoke();
}

/// <summary>A method as a node: <c>&lt;BoundCall action="OnOpened" /&gt;</c>.</summary>
public sealed class BoundCall : Component
{
    public Action? action;
}
