using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>What a story has counted of the furniture that it waits for.</summary>
public sealed class QFurnitureUnlockExtraInfo : IJsonUserData
{
    readonly QUserDataSerializer<QFurnitureUnlockExtraInfo> _serializer = new();

    [QUserDataField] readonly List<int> _furnitureGroupIds = [];
    [QUserDataField] readonly List<int> _furnitureIds = [];

    public List<int> furnitureGroupIds => _furnitureGroupIds;
    public List<int> furnitureIds => _furnitureIds;

    /// <summary>Whether enough pieces stand in groups that were obtained, or that every room starts with.</summary>
    public bool MatchCondition(int unlockCount) =>
        _furnitureIds.Count >= unlockCount && _furnitureIds.Count(IsInKnownGroup) >= unlockCount;

    bool IsInKnownGroup(int furnitureId) =>
        QGameTableTools.FindGroupForFurniture(furnitureId) is { } group &&
        (_furnitureGroupIds.Contains(group.Id) || QGameTableTools.IsFurnitureGroupDefault(group.Id));

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json != null) _serializer.FromJson(this, json);
    }
}
