namespace FernWick.Engine;

public enum InputKind { Moved, Pressed, Released, Cancelled, Wheel, KeyDown, KeyUp, Text, Composing }

/// <summary>One thing that mouse, first touch or keyboard did.</summary>
/// <param name="Amount">Notches of the wheel, upward positive.</param>
/// <param name="IsRepeat">The key is still held.</param>
public readonly record struct InputEvent(
    InputKind Kind, Vector2 Position, Key Key = Key.None, string Text = "", float Amount = 0, bool IsRepeat = false);

/// <summary>
/// The state of mouse, first touch and keyboard. The window feeds it before each frame, a script or a test by hand; listeners are called at
/// once. Places are in world units: 1080 is the top of the window.
/// </summary>
public sealed class InputState
{
    readonly HashSet<Key> _held = [];

    public event Action<InputEvent>? Happened;

    /// <summary>
    /// Is told where text is being typed, so that the window can open the input method's list beside it; null when that has ended.
    /// </summary>
    public Action<Rect?>? TypesAt { get; set; }

    public Vector2 Position { get; private set; }
    public bool IsPressed { get; private set; }

    public bool IsHeld(Key key) => _held.Contains(key);
    public bool Control => IsHeld(Key.LeftControl) || IsHeld(Key.RightControl);
    public bool Shift => IsHeld(Key.LeftShift) || IsHeld(Key.RightShift);
    public bool Alt => IsHeld(Key.LeftAlt) || IsHeld(Key.RightAlt);

    public void Move(Vector2 position)
    {
        if (position == Position) return;
        Position = position;
        Tell(new(InputKind.Moved, position));
    }

    public void Press()
    {
        if (IsPressed) return;
        IsPressed = true;
        Tell(new(InputKind.Pressed, Position));
    }

    public void Release()
    {
        if (!IsPressed) return;
        IsPressed = false;
        Tell(new(InputKind.Released, Position));
    }

    public void Scroll(float notches)
    {
        if (notches != 0) Tell(new(InputKind.Wheel, Position, Amount: notches));
    }

    /// <summary>Also called for each auto-repeat of the key.</summary>
    public void KeyDown(Key key)
    {
        bool isRepeat = !_held.Add(key);
        Tell(new(InputKind.KeyDown, Position, key, IsRepeat: isRepeat));
    }

    public void KeyUp(Key key)
    {
        if (_held.Remove(key)) Tell(new(InputKind.KeyUp, Position, key));
    }

    /// <summary>Finished text, as the keyboard layout or the input method makes it; no control characters.</summary>
    public void Type(string text) => Tell(new(InputKind.Text, Position, Text: text));

    /// <summary>The text that the input method (IME) is still composing; empty when it is done.</summary>
    public void Compose(string text) => Tell(new(InputKind.Composing, Position, Text: text));

    /// <summary>The window lost the focus: nothing is held any more, and a press that is under way counts for nothing.</summary>
    public void LetGo()
    {
        _held.Clear();
        if (!IsPressed) return;
        IsPressed = false;
        Tell(new(InputKind.Cancelled, Position));
    }

    void Tell(in InputEvent what) => Happened?.Invoke(what);
}
