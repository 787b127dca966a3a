/*
 * Edits a single line of text with a caret, a selection, a clipboard and input method composition.
 * Typing, pasting and deleting all end in Put, which replaces the selection, while caret moves
 * from the keyboard go through Select; both finish in Show, which brings the label, caret and
 * selection nodes up to date. Focus decides when editing ends: losing it commits a pending
 * composition and raises Ended. Setting Text from code bypasses Put but applies the same cleaning
 * and limit.
 */
using System.Globalization;
using System.Text;

namespace FernWick.Engine;

/// <summary>A line of text that the player types.</summary>
public class TextInput : Component, IPressTarget, IDragTarget, IKeyTarget
{
    const float BlinkSeconds = 0.5f;

    /// <summary>
    /// The composition is shown at the caret but is no part of the text until it is committed
    /// through Put.
    /// </summary>
    string _text = "", _composing = "";
    /// <summary>
    /// Indexes into the text in UTF-16 code units. The selection lies between them, in either
    /// order; equal means nothing is selected.
    /// </summary>
    int _caret, _anchor;
    /// <summary>
    /// Real time of the last Show. Blinking counts from here, so the caret is visible right after
    /// each edit or move.
    /// </summary>
    double _shownSince;

    /// <summary>The text has changed, by the player or the code.</summary>
    public event Action<string>? Changed;

    /// <summary>The player has finished: with Enter, Escape or a press elsewhere.</summary>
    public event Action<string>? Ended;

    /// <summary>The player has pressed Enter; comes after <see cref="Ended"/>.</summary>
    public event Action? Submitted;

    /// <summary>Shows the text; it is anchored on the left and scrolls when the text is longer.</summary>
    public Label? Label { get; set; }

    /// <summary>Shown while there is no text.</summary>
    public Node? Placeholder { get; set; }

    /// <summary>The caret and the selection's background, both anchored on the left of the label's parent.</summary>
    public Node? Caret { get; set; }
    public Node? Selection { get; set; }

    /// <summary>The most characters, counted as the player sees them (graphemes); 0 means no limit.</summary>
    public int Limit { get; set; }

    public bool HasFocus => ReferenceEquals(World.Get<Focus>().Target, this);

    public string Text
    {
        get => _text;
        set
        {
            // Cleaned before it is cut, so that removed control characters don't use up the limit.
            string text = Cut(Clean(value ?? ""));
            if (text == _text) return;
            _text = text;
            // Must precede Show, which slices the text at both indexes; old ones could lie beyond
            // a shorter text.
            _caret = _anchor = text.Length;
            Show();
            if (IsCreated) Changed?.Invoke(text);
        }
    }

    /// <summary>The selected text.</summary>
    public string Selected => _text[Math.Min(_caret, _anchor)..Math.Max(_caret, _anchor)];

    public void SelectAll() => Select(0, _text.Length);

    protected internal override void OnCreated()
    {
        World.Get<Pointer>();
        if (Label is not null) Label.Tags = false;
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        if (HasFocus) World.Get<Focus>().Give(null);
    }

    public override void Update(float dt)
    {
        // Even half seconds show the caret, odd ones hide it: 0.3 s gives 0, 0.7 s gives 1.
        if (Caret is not null && HasFocus) Caret.ActiveSelf = (int)((World.Time.RealTotal - _shownSince) / BlinkSeconds) % 2 == 0;
    }

    // ---- pointer

    void IPressTarget.OnPressed(Pointer pointer)
    {
        World.Get<Focus>().Give(this);
        _caret = At(pointer.Position);
        // With Shift the anchor stays, so the press extends the selection.
        if (!World.Get<InputState>().Shift) _anchor = _caret;
        Show();
    }

    void IPressTarget.OnReleased(Pointer pointer) { }
    void IDragTarget.OnDragBegan(Pointer pointer) { }
    void IDragTarget.OnDragEnded(Pointer pointer) { }

    void IDragTarget.OnDragged(Pointer pointer)
    {
        _caret = At(pointer.Position);
        Show();
    }

    /// <summary>The caret position nearest to that point.</summary>
    int At(Vector2 point)
    {
        if (Label is null) return _text.Length;
        float x = Label.Node.FromWorld(point).X - Label.Node.Rect.X;
        int best = 0;
        for (int i = 0; i <= _text.Length; i = Next(i))
        {
            if (MathF.Abs(Label.WidthOf(_text[..i]) - x) < MathF.Abs(Label.WidthOf(_text[..best]) - x)) best = i;
            // Needed to end the loop: at the end of the text Next returns the same place again.
            if (i == _text.Length) break;
        }
        return best;
    }

    // ---- keys

    void IKeyTarget.OnFocus(bool has)
    {
        string composed = _composing;
        // Emptied before Put, whose Show would otherwise insert the composition a second time
        // beside the committed text.
        _composing = "";
        if (!has && composed.Length > 0) Put(composed); // the player has read it in the field, and may be pressing OK for it
        if (!has) _anchor = _caret;
        Show();
        if (has) return;
        World.Get<InputState>().TypesAt?.Invoke(null);
        Ended?.Invoke(_text);
    }

    void IKeyTarget.OnText(string text)
    {
        _composing = "";
        Put(text);
    }

    void IKeyTarget.OnComposing(string text)
    {
        _composing = text;
        Show();
    }

    bool IKeyTarget.OnKey(Key key)
    {
        // While a composition is open, keys are swallowed, so an Enter meant for it doesn't submit
        // the field.
        if (_composing.Length > 0) return true;
        var input = World.Get<InputState>();
        if (input.Control) return OnCommand(key == Key.Insert ? Key.C : key);
        // Shift is required for both keys, as "or" belongs to the pattern. Shift+Insert pastes and
        // Shift+Delete cuts.
        if (input.Shift && key is Key.Insert or Key.Delete) return OnCommand(key == Key.Insert ? Key.V : Key.X);
        switch (key)
        {
            case Key.Escape: World.Get<Focus>().Give(null); break;
            case Key.Enter:
                World.Get<Focus>().Give(null);
                Submitted?.Invoke();
                break;
            // Without Shift, an arrow key collapses a selection to its edge on that side instead
            // of stepping on by a letter.
            case Key.Left: Go(_caret == _anchor || input.Shift ? Previous(_caret) : Math.Min(_caret, _anchor), input.Shift); break;
            case Key.Right: Go(_caret == _anchor || input.Shift ? Next(_caret) : Math.Max(_caret, _anchor), input.Shift); break;
            case Key.Home: Go(0, input.Shift); break;
            case Key.End: Go(_text.Length, input.Shift); break;
            case Key.Back: Remove(Previous(_caret)); break;
            case Key.Delete: Remove(Next(_caret)); break;
        }
        return true;
    }

    bool OnCommand(Key key)
    {
        var clipboard = World.Get<Clipboard>();
        switch (key)
        {
            case Key.A: SelectAll(); break;
            case Key.C when Selected.Length > 0: clipboard.Text = Selected; break;
            case Key.X when Selected.Length > 0:
                clipboard.Text = Selected;
                Put("");
                break;
            case Key.V: Put(clipboard.Text); break;
        }
        return true;
    }

    void Go(int place, bool selects) => Select(selects ? _anchor : place, place);

    void Select(int anchor, int caret)
    {
        (_anchor, _caret) = (anchor, caret);
        Show();
    }

    void Remove(int other)
    {
        // With nothing selected, the letter between caret and other becomes the selection; an
        // existing selection is deleted instead. At either end of the text both indexes are equal
        // and nothing changes.
        if (_caret == _anchor) _anchor = other;
        Put("");
    }

    /// <summary>Replaces the selection with as much of the text as the limit allows.</summary>
    void Put(string text)
    {
        int start = Math.Min(_caret, _anchor), end = Math.Max(_caret, _anchor);
        string before = _text[..start], after = _text[end..];
        text = Clean(text);
        // Only the new text is shortened. With limit 5, putting "xyzw" over the "bc" of "abcd"
        // leaves room for 3 and gives "axyzd".
        if (Limit > 0 && Length(before + text + after) > Limit) text = First(text, Limit - Length(before + after));
        string changed = before + text + after;
        _caret = _anchor = start + text.Length;
        bool differs = changed != _text;
        _text = changed;
        Show();
        if (differs) Changed?.Invoke(_text);
    }

    // ---- letters: those of several code units, such as an e with an accent of its own, are never cut

    int Next(int place) => place + StringInfo.GetNextTextElementLength(_text, place);

    /// <summary>
    /// Walks from the start because text elements can only be measured forward. Returns 0 at the
    /// start.
    /// </summary>
    int Previous(int place)
    {
        int previous = 0;
        for (int next = 0; next < place; next = Next(next)) previous = next;
        return previous;
    }

    /// <summary>
    /// A count of zero or less gives an empty string, which Put relies on when the rest already
    /// fills the limit.
    /// </summary>
    static string First(string text, int count)
    {
        int end = 0;
        for (; count > 0 && end < text.Length; count--) end += StringInfo.GetNextTextElementLength(text, end);
        return text[..end];
    }

    static int Length(string text) => new StringInfo(text).LengthInTextElements;
    /// <summary>
    /// Line breaks and tabs are control characters too, so pasted text stays on one line.
    /// </summary>
    static string Clean(string text) => string.Concat(text.EnumerateRunes().Where(r => !Rune.IsControl(r)));
    string Cut(string text) => Limit > 0 ? First(text, Limit) : text;

    // ---- looks

    void Show()
    {
        // Text can be set before there is a node to draw on; OnEnabled calls Show again later.
        if (Node is null || !IsActive && !IsCreated) return;
        _shownSince = World.Time.RealTotal;
        bool has = HasFocus;
        if (Placeholder is not null) Placeholder.ActiveSelf = _text.Length == 0 && _composing.Length == 0;
        if (Caret is not null) Caret.ActiveSelf = has;
        if (Selection is not null) Selection.ActiveSelf = has && _caret != _anchor;
        if (Label is null) return;

        Label.Text = _text.Insert(_caret, _composing);
        // Measured on the label's text, composition included, so the caret stands behind what is
        // being composed.
        float caret = Label.WidthOf(Label.Text[..(_caret + _composing.Length)]), room = Label.Node.Parent!.Size.X;
        // Scrolls left only when the caret would pass the right edge, keeping 4 units free: room
        // 200 and caret 250 give -54, so the caret stands at 196.
        float shift = MathF.Min(0, room - caret - 4);
        Label.Node.Position = Label.Node.Position with { X = shift };
        if (Caret is not null) Caret.Position = Caret.Position with { X = shift + caret };
        if (has) World.Get<InputState>().TypesAt?.Invoke((Caret ?? Node).WorldRect);
        if (Selection is null) return;
        float from = Label.WidthOf(_text[..Math.Min(_caret, _anchor)]), to = Label.WidthOf(_text[..Math.Max(_caret, _anchor)]);
        Selection.Position = Selection.Position with { X = shift + from };
        Selection.Size = Selection.Size with { X = to - from };
    }
}
