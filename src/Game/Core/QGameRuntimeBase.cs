namespace FernWick.Game;

/// <summary>Keeps the logic of every feature, one of each type.</summary>
public abstract class QGameRuntimeBase<T> : Singleton<T> where T : QGameRuntimeBase<T>, new()
{
    readonly OrderedDictionary<Type, QLogicBase> _logics = [];

    /// <summary>All logics in the order in which they were made.</summary>
    protected IReadOnlyList<KeyValuePair<Type, QLogicBase>> Logics => _logics;

    /// <summary>The logic of exactly that type, null when the game runs without it.</summary>
    public TLogic? GetLogic<TLogic>() where TLogic : QLogicBase => _logics.GetValueOrDefault(typeof(TLogic)) as TLogic;

    /// <summary>Makes a logic that hears no event until it is activated.</summary>
    public TLogic AddLogicInactive<TLogic>() where TLogic : QLogicBase, new() => (TLogic)AddLogicInactive(typeof(TLogic))!;

    /// <summary>The same by type; null for a type that is no logic.</summary>
    public QLogicBase? AddLogicInactive(Type type)
    {
        if (!type.IsSubclassOf(typeof(QLogicBase))) return null;
        var logic = new Node(type.Name, Node, active: false).Add((QLogicBase)Activator.CreateInstance(type)!);
        _logics[type] = logic;
        logic.OnMade();
        return logic;
    }

    /// <summary>Makes an active logic that isn't registered, so <c>GetLogic</c> doesn't find it.</summary>
    public TLogic AddLogic<TLogic>() where TLogic : QLogicBase, new() => new Node(typeof(TLogic).Name, Node).Add<TLogic>();
}
