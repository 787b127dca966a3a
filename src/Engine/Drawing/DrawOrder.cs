namespace FernWick.Engine;

/// <summary>
/// All active graphics from back to front: by sorting layer, then order number, then their place in the tree. Worked out anew only
/// when the tree has changed.
/// </summary>
public sealed class DrawOrder(World world)
{
    /// <summary>A node with the index of its parent in the list; parents come first.</summary>
    internal struct Place
    {
        public Node Node;
        public int Parent;
        public Clip? Clip;
        public FadeGroup? Group;

        /// <summary>The index of the node whose picture stands for this one; -1 when it is drawn itself.</summary>
        public int DrawnBy;
        public float Alpha;
        public bool IsShown;

        /// <summary>The clip rectangle of the node itself, and the one that its children inherit.</summary>
        public Rect Clipping, Below;
    }

    readonly List<Graphic> _graphics = [];
    readonly List<int> _placeOf = [];
    readonly List<Graphic> _found = [];
    readonly List<int> _foundPlaces = [];
    readonly List<FadeGroup> _groups = [];
    Place[] _places = new Place[256];
    long[] _keys = new long[256];
    int[] _order = new int[256];
    int _count;
    int _version = -1;

    public DrawOrder() : this(World.Current) { }

    /// <summary>From back to front.</summary>
    public IReadOnlyList<Graphic> Graphics
    {
        get { Refresh(); return _graphics; }
    }

    /// <summary>All active groups; outer ones come before those below them.</summary>
    internal IReadOnlyList<FadeGroup> Groups
    {
        get { Refresh(); return _groups; }
    }

    /// <summary>The topmost touchable graphic at a point of the world, of all or of those beneath another one.</summary>
    public Graphic? TopmostAt(Vector2 point, Graphic? beneath = null)
    {
        Refresh();
        int end = beneath is null ? _graphics.Count : _graphics.IndexOf(beneath);
        for (int i = end - 1; i >= 0; i--)
            if (_graphics[i] is { Touchable: true, IsActive: true, IsAlive: true } graphic && CanTouch(graphic.Node, point)
                && Matrix3x2.Invert(graphic.Node.ToWorld, out Matrix3x2 toOwn) // what is shrunk to nothing can't be met
                && graphic.Hits(Vector2.Transform(point, toOwn))) return graphic;
        return null;
    }

    static bool CanTouch(Node node, Vector2 point)
    {
        for (Node? above = node; above is not null; above = above.Parent)
        {
            if (!above.Touchable || above.Suspended) return false;
            if (above != node && above.Get<Clip>() is { IsActive: true } clip && !clip.WorldRect.Contains(point)) return false;
        }
        return true;
    }

    void Refresh()
    {
        if (_version == world.TreeVersion) return;
        _version = world.TreeVersion;
        _found.Clear();
        _foundPlaces.Clear();
        _groups.Clear();
        Array.Clear(_places, 0, _count);
        _count = 0;
        Collect(world.Root, -1, 0, 0);
        Sort();
    }

    void Collect(Node node, int parent, int layer, int order)
    {
        if (!node.IsActive || node.IsEnded) return;
        layer = (int?)node.SortingLayer ?? layer;
        order = node.SortingOrder ?? order;
        int place = _count++;
        if (place == _places.Length) Array.Resize(ref _places, place * 2);
        _places[place] = new Place { Node = node, Parent = parent };

        for (int i = 0; i < node.Components.Count; i++)
        {
            switch (node.Components[i])
            {
                case Graphic graphic:
                    if (_found.Count == _keys.Length)
                    {
                        Array.Resize(ref _keys, _keys.Length * 2);
                        Array.Resize(ref _order, _keys.Length);
                    }
                    _keys[_found.Count] = (long)layer << 56 | (long)(uint)(order ^ int.MinValue) << 24 | (uint)_found.Count;
                    _order[_found.Count] = _found.Count;
                    _found.Add(graphic);
                    _foundPlaces.Add(place);
                    break;
                case Clip { IsActive: true } clip: _places[place].Clip = clip; break;
                case FadeGroup { IsActive: true } group: _groups.Add(_places[place].Group = group); break;
            }
        }
        for (int i = 0; i < node.Children.Count; i++) Collect(node.Children[i], place, layer, order);
    }

    void Sort()
    {
        Array.Sort(_keys, _order, 0, _found.Count);
        _graphics.Clear();
        _placeOf.Clear();
        for (int i = 0; i < _found.Count; i++)
        {
            _graphics.Add(_found[_order[i]]);
            _placeOf.Add(_foundPlaces[_order[i]]);
        }
    }

    /// <summary>Draws everything that lies in the view.</summary>
    internal void Draw(DrawList list, Rect view)
    {
        Refresh();
        Draw(list, 0, _count, view);
    }

    /// <summary>Draws one node and its subtree, ignoring the opacity of its ancestors.</summary>
    internal void DrawOnly(DrawList list, Node node, Rect view)
    {
        Refresh();
        int first = Array.FindIndex(_places, 0, _count, p => p.Node == node);
        if (first < 0) return;
        int end = first + 1;
        while (end < _count && _places[end].Parent >= first) end++;
        Draw(list, first, end, view);
    }

    void Draw(DrawList list, int first, int end, Rect view)
    {
        Spread(first, end, view, 1);
        for (int i = 0; i < _graphics.Count; i++)
        {
            int at = _placeOf[i];
            if (at < first || at >= end) continue;
            ref Place place = ref _places[at];
            if (!place.IsShown || !_graphics[i].IsOn) continue;
            if (place.DrawnBy < 0) list.Add(_graphics[i], place.Node.ToWorld, place.Alpha, place.Clipping);
            else DrawGroup(list, ref _places[place.DrawnBy], view);
        }
    }

    /// <summary>Draws the group's picture in the place of its lowest graphic.</summary>
    static void DrawGroup(DrawList list, ref Place place, Rect view)
    {
        if (place.Group!.Picture is not { } picture) return;
        list.Add(picture, view, place.Alpha, place.Clipping);
        place.Group.Picture = null;
    }

    /// <summary>Hands opacity and clipping down from parents to children.</summary>
    void Spread(int first, int end, Rect view, float alpha)
    {
        for (int i = first; i < end; i++)
        {
            ref Place place = ref _places[i];
            bool isTop = i == first;
            ref Place parent = ref _places[isTop ? i : place.Parent];
            place.Alpha = isTop ? alpha : parent.Alpha * place.Node.Alpha;
            place.IsShown = (isTop || parent is { IsShown: true, Below: { Width: > 0, Height: > 0 } })
                && place.Alpha > 0.002f && !place.Node.Suspended;
            if (!place.IsShown) continue;
            place.Below = place.Clipping = isTop ? view : parent.Below;
            place.DrawnBy = !isTop && parent.DrawnBy >= 0 ? parent.DrawnBy : place.Group is { Picture: not null } ? i : -1;
            if (place.Clip is not null) place.Below = place.Clipping.Intersect(place.Clip.WorldRect);
        }
    }
}
