namespace FernWick.Engine;

/// <summary>
/// The compiled form of one node of a template. Nodes are numbered depth first; <see cref="End"/> is the first number after this subtree.
/// </summary>
sealed class Recipe(string name, int number, Recipe? parent)
{
    public string Name { get; set; } = name;
    public int Number { get; } = number;
    public int End { get; set; }
    public Recipe? Parent { get; } = parent;
    public List<Recipe> Children { get; } = [];
    public List<Part> Parts { get; } = [];

    public bool IsActive { get; set; } = true;
    public bool IsTouchable { get; set; } = true;
    public Vector2 AnchorMin { get; set; } = new(0.5f);
    public Vector2 AnchorMax { get; set; } = new(0.5f);
    public Vector2 Pivot { get; set; } = new(0.5f);
    public Vector2 Position { get; set; }
    public Vector2 SizeDelta { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
    public float Rotation { get; set; }
    public float Alpha { get; set; } = 1;
    public SortingLayer? Layer { get; set; }
    public int? Order { get; set; }

    /// <summary>The error message that is shown in place of the node.</summary>
    public string? Fault { get; set; }

    /// <summary>One component and what is set on it.</summary>
    public sealed class Part(Type type)
    {
        public Type Type { get; } = type;
        public List<(Member Member, Value Value)> Settings { get; } = [];
        public bool Sets(Member member) => Settings.Exists(s => s.Member == member);
    }

    public Part? PartOf(Type type) => Parts.Find(p => type.IsAssignableFrom(p.Type));

    /// <summary>The nearest descendant with that name for which the test holds, breadth first.</summary>
    public Recipe? Nearest(string name, Func<Recipe, bool> test)
    {
        for (List<Recipe> level = Children; level.Count > 0; level = [.. level.SelectMany(r => r.Children)])
            if (level.Find(r => r.Name == name && test(r)) is { } found) return found;
        return null;
    }

    /// <summary>This recipe or its descendant with that number.</summary>
    public Recipe At(int number)
    {
        Recipe found = this;
        while (found.Number != number) found = found.Children.Find(c => number < c.End)!;
        return found;
    }

    /// <summary>Whether the other recipe has the same tree of nodes and components, whatever their settings.</summary>
    public bool IsBuiltLike(Recipe other) =>
        Name == other.Name && Children.Count == other.Children.Count && Parts.Count == other.Parts.Count
        && Parts.Zip(other.Parts).All(p => p.First.Type == p.Second.Type)
        && Children.Zip(other.Children).All(c => c.First.IsBuiltLike(c.Second));

    public bool LiesLike(Recipe other) =>
        AnchorMin == other.AnchorMin && AnchorMax == other.AnchorMax && Pivot == other.Pivot && Position == other.Position
        && SizeDelta == other.SizeDelta && Scale == other.Scale && Rotation == other.Rotation && Alpha == other.Alpha
        && Layer == other.Layer && Order == other.Order && IsTouchable == other.IsTouchable;

    /// <summary>Sets the node's own properties, but not its components.</summary>
    public void Apply(Node node)
    {
        node.AnchorMin = AnchorMin;
        node.AnchorMax = AnchorMax;
        node.Pivot = Pivot;
        node.Position = Position;
        node.SizeDelta = SizeDelta;
        node.Scale = node.ScaleAtRest = Scale;
        node.Rotation = Rotation;
        node.Alpha = Alpha;
        node.Touchable = IsTouchable;
        node.SortingLayer = Layer;
        node.SortingOrder = Order;
    }
}
