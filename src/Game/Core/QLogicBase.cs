namespace FernWick.Game;

/// <summary>
/// The base of every feature's logic. It is made while the game loads, inactive and subscribed to no event; when loading is over it is
/// activated once.
/// </summary>
public abstract class QLogicBase : QComponentBase
{
    /// <summary>Runs when the logic is made, still inactive.</summary>
    protected internal virtual void OnMade() { }

    /// <summary>Runs once, at the activation: here the logic subscribes to its events.</summary>
    protected virtual void registerEvents() { }

    /// <summary>Runs right after <see cref="registerEvents"/>.</summary>
    protected virtual void OnActivated() { }

    protected sealed override void OnCreated()
    {
        registerEvents();
        OnActivated();
    }
}
