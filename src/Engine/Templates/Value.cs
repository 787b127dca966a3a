using System.Collections;
using System.Reflection;

namespace FernWick.Engine;

/// <summary>What a template sets on a component: known at once, or only when its nodes are made.</summary>
abstract record Value
{
    public abstract object? For(TemplateInstance instance);
}

sealed record Constant(object? Content) : Value
{
    public override object? For(TemplateInstance instance) => Content;
}

/// <summary>A text of the game by its id; the label itself is bound to it, so that it follows the language.</summary>
sealed record TextId(string Id) : Value
{
    public override object? For(TemplateInstance instance) => "@" + Id;
}

sealed record NodeReference(int Node) : Value
{
    public override object? For(TemplateInstance instance) => instance[Node];
}

sealed record PartReference(int Node, int Part) : Value
{
    public override object? For(TemplateInstance instance) => instance[Node].Components[Part];
}

/// <summary>An array or list, as the member wants it.</summary>
sealed record ListValue(Type Type, Value[] Items) : Value
{
    public override object For(TemplateInstance instance)
    {
        if (Type.IsArray)
        {
            Array array = Array.CreateInstance(Type.GetElementType()!, Items.Length);
            for (int i = 0; i < Items.Length; i++) array.SetValue(Items[i].For(instance), i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(Type.IsInterface ? typeof(List<>).MakeGenericType(Type.GetGenericArguments()) : Type)!;
        foreach (Value item in Items) list.Add(item.For(instance));
        return list;
    }

    /// <summary>The type of the items, or null when it is neither array nor list.</summary>
    public static Type? ItemOf(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        if (!type.IsGenericType) return null;
        Type kind = type.GetGenericTypeDefinition();
        return kind == typeof(List<>) || kind == typeof(IList<>) || kind == typeof(IReadOnlyList<>) ? type.GetGenericArguments()[0] : null;
    }
}

/// <summary>An object of the game's that belongs to no node, with its own settings.</summary>
sealed record Group(Type Type, (Member Member, Value Value)[] Settings) : Value
{
    public IEnumerable<Member> Missing =>
        Member.Of(Type).Values.Where(member => member.IsField && !Array.Exists(Settings, set => set.Member.Name == member.Name));

    public override object For(TemplateInstance instance)
    {
        object content = Activator.CreateInstance(Type, nonPublic: true)!;
        foreach ((Member member, Value value) in Settings) member.Set(content, value.For(instance));
        return content;
    }
}

/// <summary>A method of a component, called with the given arguments, or with those of the event when there are none.</summary>
sealed record Handler(Type Type, int Node, int Part, MethodInfo Method, object?[] Arguments) : Value
{
    public override object For(TemplateInstance instance)
    {
        Component target = instance[Node].Components[Part];
        if (Type == typeof(Action)) return () => Call(target, Arguments);
        return typeof(Handler).GetMethod(nameof(WithValue), BindingFlags.NonPublic | BindingFlags.Instance)!
            .MakeGenericMethod(Type.GetGenericArguments()).Invoke(this, [target])!;
    }

    Action<T> WithValue<T>(Component target)
    {
        bool takesValue = Arguments.Length == 0 && Method.GetParameters().Length == 1;
        return value => Call(target, takesValue ? [value] : Arguments);
    }

    void Call(Component target, object?[] arguments)
    {
        if (!target.Node.IsLocked) Method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
