using System.Collections.Concurrent;
using System.Reflection;

namespace FernWick.Engine;

/// <summary>A field, property or event of a component that a template can set by its name.</summary>
sealed class Member
{
    static readonly ConcurrentDictionary<Type, Dictionary<string, Member>> Known = new();

    readonly MemberInfo _info;
    readonly Action<object, object?> _set;

    Member(MemberInfo info, Type type, Action<object, object?> set) => (_info, Type, _set) = (info, type, set);

    public string Name => _info.Name;
    public Type Type { get; }
    public Type Owner => _info.DeclaringType!;

    /// <summary>True for an event or an action, which takes a method to call.</summary>
    public bool IsHandler => typeof(Delegate).IsAssignableFrom(Type);

    /// <summary>True for a field that is filled automatically from the node of the same name.</summary>
    public bool IsField => _info is FieldInfo;

    /// <summary>True for a field whose type doesn't allow null: the template must fill it, unless it has an initial value.</summary>
    public bool IsNeeded => _info is FieldInfo info && new NullabilityInfoContext().Create(info).WriteState != NullabilityState.Nullable;

    public void Set(object target, object? value) => _set(target, value);
    public object? Get(object target) => _info switch
    {
        FieldInfo field => field.GetValue(target),
        PropertyInfo { CanRead: true } property => property.GetValue(target),
        _ => null,
    };

    /// <summary>Finds a member by name; the first letter may be lower case.</summary>
    public static Member? Find(Type type, string name)
    {
        Dictionary<string, Member> members = Of(type);
        return members.GetValueOrDefault(name) ?? members.GetValueOrDefault(char.ToUpperInvariant(name[0]) + name[1..]);
    }

    public static Dictionary<string, Member> Of(Type type) => Known.GetOrAdd(type, static t => Read(t));

    static Dictionary<string, Member> Read(Type type)
    {
        var members = new Dictionary<string, Member>();
        foreach (FieldInfo field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (!field.IsInitOnly) members[field.Name] = new(field, field.FieldType, field.SetValue);

        foreach (PropertyInfo property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0)
                members.TryAdd(property.Name, new(property, property.PropertyType, property.SetValue));

        foreach (EventInfo raised in type.GetEvents(BindingFlags.Public | BindingFlags.Instance))
            members[raised.Name] =
                new(raised, raised.EventHandlerType!, (target, handler) => raised.AddEventHandler(target, (Delegate?)handler));
        return members;
    }
}
