using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>What is kept of sharing. No feature changes it; it only travels with the record.</summary>
public sealed class QShareData : IJsonUserData
{
    readonly QUserDataSerializer<QShareData> _serializer = new();

    [QUserDataField] readonly int _lastWinShareTime = 0;

    public int lastWinShareTime => _lastWinShareTime;

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json != null) _serializer.FromJson(this, json);
    }
}
