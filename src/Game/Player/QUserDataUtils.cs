namespace FernWick.Game;

/// <summary>Small helpers round the player's record.</summary>
public static class QUserDataUtils
{
    const float OffsetLength = 200;

    /// <summary>Places round a start point for icons that fly together: the point itself, then six directions.</summary>
    static readonly Vector2[] _offsets = [Vector2.Zero, .. ((float[])[270, 330, 210, 30, 150, 90]).Select(degrees =>
        new Vector2(MathF.Cos(float.DegreesToRadians(degrees)), MathF.Sin(float.DegreesToRadians(degrees))))];

    /// <summary>The kind of an item; INVALID for a number that names none.</summary>
    public static QUserData.ItemType GetSubType(QTableItem.Entry entry)
    {
        var type = Enum.Parse<QUserData.ItemType>(entry.Type, ignoreCase: true);
        return Enum.IsDefined(type) ? type : QUserData.ItemType.INVALID;
    }

    /// <summary>A name for a player who has none yet, in the language of the game; English where the table has no such column.</summary>
    public static string GetRandomName()
    {
        var rows = QTableManager.Instance.GetPlayerName().entries;
        if (rows.Count == 0) return "";
        if (!Enum.TryParse($"ID_{QLocalizationManager.Instance.CurrentLang}_NAME", out QTablePlayerName._ID column))
            column = QTablePlayerName._ID.ID_EN_NAME;
        string name = GameUtils.RandomElement(rows).strCol[(int)column];
        QEventManager.Instance.Send(GameEvents.DebugSetValue.Create("name col", $"{(int)column}"));
        Log.Info($"player name: {name.Length}");
        return name;
    }

    public static Vector2 GetAddItemPosOffset(int index) => _offsets[(uint)index < _offsets.Length ? index : 0] * OffsetLength;
}
