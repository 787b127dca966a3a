namespace FernWick.Engine;

/// <summary>The keyboard focus. A key that nobody handles becomes "back" (Escape) or "confirm" (Enter).</summary>
public sealed class Focus
{
    public Focus() => World.Current.Get<InputState>().Happened += OnInput;

    public event Action? Back;
    public event Action? Confirm;

    public IKeyTarget? Target { get; private set; }

    public void Give(IKeyTarget? target)
    {
        if (target == Target) return;
        (IKeyTarget? before, Target) = (Target, target);
        before?.OnFocus(false);
        if (Target == target) target?.OnFocus(true);
    }

    /// <summary>A press outside the focused control takes the focus away.</summary>
    internal void LeaveUnless(Node? over)
    {
        for (Node? node = over; node is not null; node = node.Parent)
            if (Target is Component owner && owner.Node == node) return;
        Give(null);
    }

    void OnInput(InputEvent input)
    {
        if (Target is Component { IsActive: false }) Give(null);
        switch (input.Kind)
        {
            case InputKind.Text: Target?.OnText(input.Text); break;
            case InputKind.Composing: Target?.OnComposing(input.Text); break;
            // One press confirms one thing: an Enter that is held mustn't answer what opens next.
            case InputKind.KeyDown when input is { Key: Key.Enter, IsRepeat: true }: break;
            case InputKind.KeyDown when Target is null || !Target.OnKey(input.Key): Raise(input.Key); break;
        }
    }

    void Raise(Key key)
    {
        try
        {
            if (key == Key.Escape) Back?.Invoke();
            else if (key == Key.Enter) Confirm?.Invoke();
        }
        catch (Exception e) { Log.Exception(e); }
    }
}
