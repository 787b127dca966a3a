using System.Collections.Frozen;

namespace QMatch3;

/// <summary>The table m3_msg, read once and laid out so that a board can ask it for every piece and message.</summary>
sealed class MsgRules
{
    /// <summary>How a group takes a message: not at all (an empty action), by stopping it, or by a reaction.</summary>
    public readonly record struct Rule(string Action, QEraseMsgHandleType HandleType, QMsgUtil.QMsgAction? Reaction);

    const string OtherLevelRow = "_notify_other_level";
    const string NeighborRow = "_notify_neighbor";
    static readonly Rule Pass = new("", QEraseMsgHandleType.PASS, null);

    [ThreadStatic] static MsgRules? _current;       // games on other threads may have other tables

    readonly QTableM3Msg.Entry? _firstRow;
    readonly FrozenDictionary<string, int> _kinds;
    readonly Rule[] _rules;                         // a row of kinds for each group
    readonly bool[] _notifiesOtherLevel;
    readonly bool[] _notifiesNeighbor;

    MsgRules(QTableM3Msg table)
    {
        _firstRow = FirstRow(table);
        string[] kinds = [.. Enum.GetValues<QTableM3Msg._ID>()
            .Where(id => id is > QTableM3Msg._ID.ID_ID and < QTableM3Msg._ID.MAX_RECORD)
            .Select(id => id.ToString()["ID_".Length..].ToLowerInvariant())];
        _kinds = kinds.Select((kind, i) => (kind, i)).ToFrozenDictionary(k => k.kind, k => k.i);

        _rules = new Rule[(int)QElementGroup.COUNT * kinds.Length];
        for (var group = QElementGroup.NULL; group < QElementGroup.COUNT; group++)
        {
            var row = table.GetEntryByID(QEraseDefine.GetGroupString(group));
            for (int i = 0; i < kinds.Length; i++) _rules[(int)group * kinds.Length + i] = Read(group, row?.GetValue(kinds[i]));
        }
        _notifiesOtherLevel = ReadNotices(table, OtherLevelRow, kinds);
        _notifiesNeighbor = ReadNotices(table, NeighborRow, kinds);
    }

    /// <summary>The rules of the table as it is loaded now.</summary>
    public static MsgRules Current
    {
        get
        {
            var table = QTableManager.Instance.GetM3Msg();
            var current = _current;
            return current != null && current._firstRow == FirstRow(table) ? current : _current = new MsgRules(table);
        }
    }

    public Rule Find(QElementGroup group, string msg) =>
        _kinds.TryGetValue(msg, out int kind) ? _rules[(int)group * _kinds.Count + kind] : Pass;

    public bool NotifiesOtherLevel(string msg) => _kinds.TryGetValue(msg, out int kind) && _notifiesOtherLevel[kind];
    public bool NotifiesNeighbor(string msg) => _kinds.TryGetValue(msg, out int kind) && _notifiesNeighbor[kind];

    static Rule Read(QElementGroup group, string? action)
    {
        if (string.IsNullOrEmpty(action)) return Pass;
        var type = action == QMsgUtil.IgnoreAction ? QEraseMsgHandleType.IGNORE : QEraseMsgHandleType.DEAL;
        return new Rule(action, type, QMsgUtil.Reaction(group, action));
    }

    static bool[] ReadNotices(QTableM3Msg table, string id, string[] kinds)
    {
        var row = table.GetEntryByID(id);
        if (row == null) RuleLog.Error($"Table m3_msg has no row '{id}': nothing is notified.");
        return [.. kinds.Select(kind => row?.GetValue(kind) == "true")];
    }

    static QTableM3Msg.Entry? FirstRow(QTableM3Msg table) => table.entries.Count > 0 ? table.entries[0] : null;
}
