namespace FernWick.Engine;

/// <summary>
/// One instance of a template: its nodes, by the numbers of their recipes. The clone of a subtree resolves references to the other nodes
/// through <paramref name="outer"/>, the instance that it was cloned from.
/// </summary>
sealed class TemplateInstance(Recipe top, TemplateInstance? outer)
{
    readonly Node[] _nodes = new Node[top.End - top.Number];

    public Node Top => _nodes[0];
    public bool IsAlive => Top.IsAlive;
    public Recipe RecipeOf(int number) => number >= top.Number && number < top.End ? top.At(number) : outer!.RecipeOf(number);
    public Node this[int number] => number >= top.Number && number < top.End ? _nodes[number - top.Number] : outer![number];

    public Node Make(Node parent, bool active, Node? like = null)
    {
        // The nodes stay inactive, so that no hook runs before all settings and references are in place.
        Node node = MakeNodes(top, parent, false);
        if (like is not null)
        {
            node.AnchorMin = like.AnchorMin;
            node.AnchorMax = like.AnchorMax;
            node.Pivot = like.Pivot;
            node.SizeDelta = like.SizeDelta;
            node.Position = like.Position;
        }
        SetParts(top);
        node.ActiveSelf = active;
        return node;
    }

    Node MakeNodes(Recipe recipe, Node parent, bool active)
    {
        var node = new Node(recipe.Name, parent, active) { Origin = this, OriginNumber = recipe.Number };
        _nodes[recipe.Number - top.Number] = node;
        recipe.Apply(node);
        foreach (Recipe.Part part in recipe.Parts) node.Add((Component)Activator.CreateInstance(part.Type, nonPublic: true)!);
        foreach (Recipe child in recipe.Children) MakeNodes(child, node, child.IsActive);
        if (recipe.Fault is { } fault) FaultMark.Put(node, fault);
        return node;
    }

    void SetParts(Recipe recipe)
    {
        for (int i = 0; i < recipe.Parts.Count; i++) SetPart(recipe, i);
        foreach (Recipe child in recipe.Children) SetParts(child);
    }

    void SetPart(Recipe recipe, int number)
    {
        Component component = this[recipe.Number].Components[number];
        foreach ((Member member, Value value) in recipe.Parts[number].Settings) Set(component, member, value);
    }

    void Set(Component component, Member member, Value value)
    {
        try
        {
            if (value is TextId text && component.World.Find<ITextIds>() is { } texts) texts.Show((Label)component, text.Id);
            else member.Set(component, value.For(this));
        }
        catch (Exception e) { Log.Exception(e.InnerException ?? e); }
    }

    /// <summary>
    /// Hot reload: applies the settings that differ in the changed template, and leaves the rest as the game has set it. False when the
    /// tree of nodes or components differs; then only a new instance can show the change.
    /// </summary>
    public bool Follow(Recipe changed)
    {
        if (!top.IsBuiltLike(changed)) return false;
        Follow(top, changed);
        top = changed;
        return true;
    }

    void Follow(Recipe old, Recipe changed)
    {
        Node node = this[old.Number];
        if (node.IsAlive)
        {
            if (!old.LiesLike(changed)) changed.Apply(node);
            for (int i = 0; i < old.Parts.Count && i < node.Components.Count; i++)
                foreach ((Member member, Value value) in changed.Parts[i].Settings)
                    if (value is Constant && !old.Parts[i].Settings.Contains((member, value))) Set(node.Components[i], member, value);
        }
        for (int i = 0; i < old.Children.Count; i++) Follow(old.Children[i], changed.Children[i]);
    }
}
