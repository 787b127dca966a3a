using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>What is kept of sharing. No feature changes it; it only travels with the record.</summary>
public sealed class QShareData : IJsonUserData
{
    readonly QUserDataSerializer<QShareData> _serializer = new();

#pragma warning disable CS0414 // only there for the file
    [QUserDataField] readonly int _lastWinShareTime = 0;
#pragma warning restore CS0414

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json != null) _serializer.FromJson(this, json);
    }
}
