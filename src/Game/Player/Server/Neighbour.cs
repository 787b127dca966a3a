namespace FernWick.Game;

/// <summary>Somebody who lives in the game itself and whose home the player can visit, also without any network.</summary>
public sealed record Neighbour(string SocialId, string Name, int Level, int[] Rooms)
{
    public static IReadOnlyList<Neighbour> All { get; } =
    [
        new("neighbour-moss", "Moss", 12, [1]),
        new("neighbour-hazel", "Hazel", 31, [1, 2, 3]),
    ];

    /// <summary>The record of a player who has furnished these rooms.</summary>
    public QUserData CreateRecord()
    {
        var record = new QUserData();
        record.SetUserName(Name);
        record.SetFinishedLevel(Level - 1);
        record.SetLevel(Level);
        var home = record.ownedHouses;
        foreach (int roomId in Rooms)
            if (QGameTableTools.FindHouseForRoom(roomId) is { } house) home.addHouse(house, roomId, false, false);
        home.setCurrentRoom(home.newestRoom?.entry);

        // Each chooses other pieces, so that the homes don't look alike.
        int taste = Name.Length;
        var groups = home.houses.SelectMany(house => house.rooms).SelectMany(room => room.furnitureGroups)
            .Where(group => group.visible).ToList();
        foreach (var group in groups)
        {
            group.unlock(false);
            group.decorate(false);
            var pieces = group.availableSelectShowIds;
            if (pieces.Count > 0) group.decorateWith(pieces[taste++ % pieces.Count]);
        }
        return record;
    }
}
