namespace FernWick.Engine;

/// <summary>
/// Shows any number of rows in the <see cref="ScrollView"/> on the same node, but makes only those that are seen. Rows come from
/// template nodes: by default from the content's first child; they run down, or to the right where the view moves sideways.
/// </summary>
public sealed class RecyclingList : Component
{
    /// <summary>Rows are made this far beyond the view's edge, so that their shadows don't pop in.</summary>
    const float Margin = 40;

    readonly Dictionary<Node, Stack<Node>> _spare = [];
    readonly SortedList<int, (Node Row, Node Template)> _shown = [];
    readonly List<int> _gone = [];
    float[] _starts = [0];
    ScrollView _view = null!;
    Node? _first;
    Action<Node, int>? _fill;
    Func<int, Node>? _templateOf;
    Func<int, float>? _lengthOf;
    int _snapping = -1;

    public int Count { get; private set; }
    public float Gap { get; set; }

    /// <summary>Room before the first and after the last row; across the list it indents the rows.</summary>
    public Insets Padding { get; set; }

    /// <summary>Comes to rest only with a row in the middle.</summary>
    public bool Snaps { get; set; }

    /// <summary>A row has come to rest in the middle, after a fling or after <see cref="SnapTo"/>.</summary>
    public event Action<int>? Snapped;

    /// <summary>The rows that exist now, by their index.</summary>
    public IEnumerable<KeyValuePair<int, Node>> Rows => _shown.Select(s => new KeyValuePair<int, Node>(s.Key, s.Value.Row));

    /// <summary>The row with that index, while it is seen.</summary>
    public Node? RowAt(int index) => _shown.TryGetValue(index, out var row) ? row.Row : null;

    /// <summary>
    /// Begins anew with so many rows. <paramref name="fill"/> gets each row that comes into view, new or used before. Rows can differ:
    /// <paramref name="templateOf"/> tells from which node one is copied, <paramref name="lengthOf"/> how long it is.
    /// </summary>
    public void Init(int count, Action<Node, int> fill, Func<int, Node>? templateOf = null, Func<int, float>? lengthOf = null)
    {
        Prepare();
        TakeBackAll();
        (_fill, _templateOf, _lengthOf) = (fill, templateOf, lengthOf);
        SetCount(count);
        _view.Offset = Vector2.Zero;
        ShowRows();
    }

    /// <summary>Fills the rows anew, with another count if there is one; the view stays where it is.</summary>
    public void Refresh(int count = -1)
    {
        TakeBackAll();
        SetCount(count < 0 ? Count : count);
        if (!_view.IsMoving) _view.Offset = Vector2.Clamp(_view.Offset, Vector2.Zero, _view.Range);
        ShowRows();
    }

    /// <summary>
    /// Moves until that row's middle lies at <paramref name="place"/> of the view, from 0 at its beginning to 1 at its end. No seconds:
    /// at once.
    /// </summary>
    public void ScrollTo(int index, float seconds = 0, float place = 0.5f)
    {
        _snapping = -1;
        Vector2 offset = OffsetFor(index, place);
        if (seconds > 0) _view.Glide(offset, seconds, Ease.InOutQuad);
        else _view.Offset = Vector2.Clamp(offset, Vector2.Zero, _view.Range);
        ShowRows();
    }

    /// <summary>Brings the row into the middle and then tells <see cref="Snapped"/>.</summary>
    public void SnapTo(int index, float seconds = 0.3f)
    {
        if (Count == 0) return;
        index = Math.Clamp(index, 0, Count - 1);
        _view.Glide(OffsetFor(index, 0.5f), seconds, Ease.OutCubic).Then(FinishSnap);
        _snapping = index;
    }

    /// <summary>Ends a running snap at once, where it leads.</summary>
    public void FinishSnap()
    {
        if (_snapping < 0) return;
        int index = _snapping;
        _snapping = -1;
        _view.Offset = Vector2.Clamp(OffsetFor(index, 0.5f), Vector2.Zero, _view.Range);
        ShowRows();
        Snapped?.Invoke(index);
    }

    /// <summary>The row nearest to the middle of the view.</summary>
    public int Middle
    {
        get
        {
            float middle = Along(_view.Offset) + Along(_view.Node.Size) / 2;
            int index = 0;
            while (index < Count - 1 && _starts[index + 1] - Gap / 2 <= middle) index++;
            return index;
        }
    }

    protected internal override void OnCreated() => Prepare();
    protected internal override void OnStarted() => _view.LetGo += OnLetGo;

    public override void LateUpdate(float dt)
    {
        if (_fill is not null) ShowRows();
    }

    /// <summary>Snaps to the row nearest to where the fling would end.</summary>
    void OnLetGo()
    {
        if (!Snaps || Count == 0) return;
        float end = Along(_view.Offset) + Along(_view.Node.Size) / 2 + Along(_view.Speed) * 0.15f;
        int nearest = 0;
        for (int i = 1; i < Count; i++)
            if (MathF.Abs(MiddleOf(i) - end) < MathF.Abs(MiddleOf(nearest) - end)) nearest = i;
        SnapTo(nearest);
    }

    void Prepare()
    {
        if (_first is not null) return;
        _view = Get<ScrollView>() ?? throw new InvalidOperationException($"The list '{Node.Path}' needs a ScrollView beside it.");
        _first = _view.Content.Children.FirstOrDefault();
        foreach (Node template in _view.Content.Children) template.ActiveSelf = false;
    }

    Node TemplateOf(int index) =>
        _templateOf?.Invoke(index) ?? _first ?? throw new InvalidOperationException($"The list '{Node.Path}' has no row to copy.");

    void SetCount(int count)
    {
        Count = count;
        if (_starts.Length < count + 1) _starts = new float[count + 1];
        _starts[0] = _view.Vertical ? Padding.Top : Padding.Left;
        for (int i = 0; i < count; i++) _starts[i + 1] = _starts[i] + (_lengthOf?.Invoke(i) ?? Along(TemplateOf(i).Size)) + Gap;

        float length = count == 0 ? 0 : _starts[count] - Gap + (_view.Vertical ? Padding.Bottom : Padding.Right);
        Node content = _view.Content;
        content.Size = _view.Vertical ? new(content.Size.X, length) : new(length, content.Size.Y);
    }

    void ShowRows()
    {
        float begin = Along(_view.Offset) - Margin, end = begin + Along(_view.Node.Size) + 2 * Margin;
        _gone.Clear();
        for (int i = 0; i < _shown.Count; i++)
        {
            int index = _shown.GetKeyAtIndex(i);
            if (index >= Count || _starts[index + 1] - Gap < begin || _starts[index] > end) _gone.Add(index);
        }
        foreach (int index in _gone) TakeBack(index);

        int first = Array.BinarySearch(_starts, 0, Count + 1, begin);
        for (int i = Math.Max(first < 0 ? ~first - 1 : first, 0); i < Count && _starts[i] <= end; i++)
            if (!_shown.ContainsKey(i)) ShowRow(i);
    }

    void ShowRow(int index)
    {
        Node template = TemplateOf(index);
        Node row = _spare.TryGetValue(template, out Stack<Node>? spare) && spare.Count > 0 ? spare.Pop() : template.Copy(_view.Content);
        _shown[index] = (row, template);

        Rect content = _view.Content.Rect, rect = row.Rect;
        row.LocalPosition = _view.Vertical
            ? new(row.LocalPosition.X, content.Max.Y - _starts[index] - rect.Max.Y)
            : new(content.X + _starts[index] - rect.X, row.LocalPosition.Y);
        row.ActiveSelf = true;
        try { _fill!(row, index); }
        catch (Exception e) { Log.Exception(e); }
    }

    void TakeBackAll()
    {
        while (_shown.Count > 0) TakeBack(_shown.GetKeyAtIndex(_shown.Count - 1));
    }

    void TakeBack(int index)
    {
        (Node row, Node template) = _shown[index];
        _shown.Remove(index);
        if (!row.IsAlive) return;
        row.ActiveSelf = false;
        if (!_spare.TryGetValue(template, out Stack<Node>? spare)) _spare[template] = spare = new();
        spare.Push(row);
    }

    float Along(Vector2 v) => _view.Vertical ? v.Y : v.X;
    float MiddleOf(int index) => (_starts[index] + _starts[index + 1] - Gap) / 2;

    Vector2 OffsetFor(int index, float place)
    {
        float offset = MiddleOf(Math.Clamp(index, 0, Math.Max(Count - 1, 0))) - Along(_view.Node.Size) * place;
        return _view.Vertical ? new(0, offset) : new(offset, 0);
    }
}
