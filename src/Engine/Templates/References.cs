using System.Reflection;

namespace FernWick.Engine;

/// <summary>Finds what templates mean by the names of nodes and methods.</summary>
static class References
{
    /// <summary>
    /// Resolves "#name", or several with blanks between, to the nearest node of that name: first among the descendants, then below each
    /// ancestor in turn.
    /// </summary>
    public static string? Resolve(Type type, string text, Recipe from, out Value? value)
    {
        value = null;
        Type? item = ListValue.ItemOf(type);
        var found = new List<Value>();
        foreach (string name in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!name.StartsWith('#')) return $"'{name}' needs a # before it.";
            if (Around(name[1..], from, r => Of(r, item ?? type) is not null) is not { } target)
                return $"there is no node '{name[1..]}' with {Describe(item ?? type)}.";
            found.Add(Of(target, item ?? type)!);
        }
        if (item is null && found.Count != 1) return "only one can stand here.";
        value = item is null ? found[0] : new ListValue(type, [.. found]);
        return null;
    }

    static Recipe? Around(string name, Recipe from, Func<Recipe, bool> test)
    {
        for (Recipe? circle = from; circle is not null; circle = circle.Parent)
        {
            if (circle.Name == name && test(circle)) return circle;
            if (circle.Nearest(name, test) is { } found) return found;
        }
        return null;
    }

    static Value? Of(Recipe recipe, Type type)
    {
        if (type == typeof(Node)) return new NodeReference(recipe.Number);
        int part = recipe.Parts.FindIndex(p => type.IsAssignableFrom(p.Type));
        return part < 0 ? null : new PartReference(recipe.Number, part);
    }

    /// <summary>
    /// The value of an automatic field: the nearest descendant of the field's name, or the component on it. A list takes that node's
    /// children. A plain object fills its own fields from that node's subtree, where "root" is the node itself.
    /// </summary>
    public static Value? Field(Member member, Recipe below)
    {
        string name = member.Name.TrimStart('_');
        return FromNodes(member.Type, test => below.Nearest(member.Name, test) ?? below.Nearest(name, test));
    }

    static Value? FromNodes(Type type, Func<Func<Recipe, bool>, Recipe?> find)
    {
        if (ValueReader.IsReference(type) && ListValue.ItemOf(type) is null)
            return find(r => Of(r, type) is not null) is { } node ? Of(node, type) : null;
        if (ListValue.ItemOf(type) is { } item)
        {
            if (!CanFill(item) || find(_ => true) is not { } list) return null;
            Value[] items = [.. list.Children.Select(c => IsGroup(item) ? GroupFrom(item, c) : Inside(c, item)).OfType<Value>()];
            return new ListValue(type, items);
        }
        return IsGroup(type) && find(_ => true) is { } root ? GroupFrom(type, root) : null;
    }

    /// <summary>The component on the node, or the nearest one below it.</summary>
    static Value? Inside(Recipe recipe, Type type)
    {
        if (Of(recipe, type) is { } own) return own;
        foreach (Recipe child in recipe.Children)
            if (Inside(child, type) is { } found) return found;
        return null;
    }

    static Group GroupFrom(Type type, Recipe root)
    {
        var settings = new List<(Member, Value)>();
        foreach (Member member in Member.Of(type).Values)
        {
            if (!member.IsField) continue;
            if (Field(member, root) is { } value) settings.Add((member, value));
            else if (member.Name == "root" && Of(root, member.Type) is { } self) settings.Add((member, self));
        }
        return new Group(type, [.. settings]);
    }

    public static bool CanFill(Type type) =>
        ValueReader.IsReference(type) || IsGroup(type) || (ListValue.ItemOf(type) is { } item && IsGroup(item));

    /// <summary>A small class of the game's that only holds nodes and components together.</summary>
    static bool IsGroup(Type type) =>
        type is { IsClass: true, IsAbstract: false, IsGenericType: false, IsArray: false } && type.Assembly != typeof(string).Assembly
        && type.Assembly != typeof(Component).Assembly && !typeof(Component).IsAssignableFrom(type)
        && !typeof(Delegate).IsAssignableFrom(type)
        && type.GetConstructor(Type.EmptyTypes) is not null
        && Array.Exists(type.GetFields(BindingFlags.Public | BindingFlags.Instance), f => ValueReader.IsReference(f.FieldType));

    public static string Describe(Type type) =>
        type == typeof(Node) || ListValue.ItemOf(type) is not null || IsGroup(type) ? "that name" : $"a {type.Name}";

    /// <summary>"OnBuy" or "OnButton 1": a method of a component on the node or above it, and what it is called with.</summary>
    public static string? Handler(Type type, string text, Recipe from, ValueReader reader, out Value? value)
    {
        value = null;
        string[] words = text.Split(' ', 2, StringSplitOptions.RemoveEmptyEntries);
        Type[] given = type.GetMethod("Invoke")!.GetParameters().Select(p => p.ParameterType).ToArray();
        string? nearly = null;
        for (Recipe? owner = from; owner is not null; owner = owner.Parent)
            for (int i = 0; i < owner.Parts.Count; i++)
                foreach (MethodInfo method in MethodsOf(owner.Parts[i].Type, words[0]))
                {
                    if (Arguments(method, words.Length > 1 ? words[1] : "", given, reader) is { } arguments)
                    {
                        value = new Handler(type, owner.Number, i, method, arguments);
                        return null;
                    }
                    nearly ??= $"{owner.Parts[i].Type.Name}.{method.Name}"
                    + $"({string.Join(", ", method.GetParameters().Select(p => p.ParameterType.Name))})";
                }
        return nearly is null ? $"nothing on the node or above it has a method '{words[0]}'." : $"{nearly} wants other arguments.";
    }

    static IEnumerable<MethodInfo> MethodsOf(Type type, string name)
    {
        for (Type? owner = type; owner is not null && owner != typeof(object); owner = owner.BaseType)
            foreach (MethodInfo method in owner.GetMethods(
                BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly))
                if (method.Name == name && !method.IsGenericMethod) yield return method;
    }

    /// <summary>
    /// The handler's fixed arguments: empty when the method takes nothing, or just what the event passes. Null when they don't fit.
    /// </summary>
    static object?[]? Arguments(MethodInfo method, string text, Type[] given, ValueReader reader)
    {
        ParameterInfo[] wanted = method.GetParameters();
        if (text.Length == 0) return wanted.Length == 0 || wanted.Select(p => p.ParameterType).SequenceEqual(given) ? [] : null;
        string[] words = wanted.Length == 1 ? [text] : text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length != wanted.Length) return null;
        var arguments = new object?[words.Length];
        for (int i = 0; i < words.Length; i++)
            if (!reader.TryRead(wanted[i].ParameterType, words[i], out arguments[i])) return null;
        return arguments;
    }
}
