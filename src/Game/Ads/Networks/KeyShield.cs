namespace FernWick.Game;

/// <summary>Takes all keys while its object is active, so that Escape and Enter don't reach the dialogs that an ad covers.</summary>
public sealed class KeyShield : Component, IKeyTarget
{
    /// <summary>Escape was pressed.</summary>
    public event Action? Back;

    protected override void OnEnabled() => World.Get<Focus>().Give(this);

    public bool OnKey(Key key)
    {
        if (key == Key.Escape) Back?.Invoke();
        return true;
    }

    public void OnText(string text) { }
    public void OnComposing(string text) { }
    public void OnFocus(bool has) { }
}
