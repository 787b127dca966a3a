using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>Which mails the player has read and which attachments are taken.</summary>
public sealed class QUserMailData(QUserData userData) : IJsonUserData
{
    readonly QUserDataSerializer<QUserMailData> _serializer = new();

    [QUserDataField] readonly List<string> _consumedIds = [];
    [QUserDataField] readonly List<string> _readIds = [];
    [QUserDataField] int _todayReceivedEnergy;

    public bool IsConsumedId(string id) => _consumedIds.Contains(id);
    public bool IsReadId(string id) => _readIds.Contains(id);
    public void AddConsumeIds(IEnumerable<string> ids) => AddNew(_consumedIds, ids);
    public void AddReadIds(IEnumerable<string> ids) => AddNew(_readIds, ids);

    void AddNew(List<string> known, IEnumerable<string> ids)
    {
        int before = known.Count;
        foreach (string id in ids)
            if (!known.Contains(id)) known.Add(id);
        if (known.Count > before) userData.NotifyDataChange();
    }

    /// <summary>Energy from friends since the game day began.</summary>
    public int todayReceivedEnergy
    {
        get => _todayReceivedEnergy;
        set
        {
            _todayReceivedEnergy = value;
            userData.NotifyDataChange();
        }
    }

    /// <summary>A new game day has begun.</summary>
    public void UpdateDate() => _todayReceivedEnergy = 0;

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json != null) _serializer.FromJson(this, json);
    }
}
