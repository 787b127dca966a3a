namespace FernWick.Game.Tests;

/// <summary>A device of the name "me" whose clock is set by hand.</summary>
sealed class TestRecordHost : BareRecordHost
{
    public string Device { get; set; } = "me";
    public int Time { get; set; } = 1000;
    public List<string> Errors { get; } = [];

    public override string DeviceId => Device;
    public override int Now => Time;
    public override void LogError(string message) => Errors.Add(message);

    /// <summary>A new record that notes its notifications, in their order, in <paramref name="heard"/>.</summary>
    public QUserData NewRecord(List<string>? heard = null)
    {
        var record = new QUserData(this);
        if (heard == null) return record;
        record.CoinChangedEvent += delta => heard.Add($"coins {delta}");
        record.GemChangedEvent += delta => heard.Add($"gems {delta}, {record.GetGemsDelay()} on their way");
        record.LevelChangedEvent += () => heard.Add("level");
        record.EnergyChangedEvent += () => heard.Add("energy");
        record.NameChangedEvent += () => heard.Add("name");
        record.NewRoomUnlockedEvent += (room, _) => heard.Add($"room {room.id}");
        record.NewHouseUnlockedEvent += (house, _) => heard.Add($"house {house.id}");
        record.ObtainFurnitureGroupEvent += (id, isSpecial) => heard.Add($"group {id}{(isSpecial ? " given" : "")}");
        record.ObtainFurnitureEvent += (id, isSpecial) => heard.Add($"furniture {id}{(isSpecial ? " given" : "")}");
        record.DataChangedEvent += () => heard.Add("data");
        return record;
    }
}
