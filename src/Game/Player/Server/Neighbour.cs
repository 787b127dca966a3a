namespace FernWick.Game;

/// <summary>A character of the story whose home the player can visit. Neighbours live on the server inside the game.</summary>
/// <remarks>The photos of their last rooms are made by "homes" in art/pictures/backdrops.py.</remarks>
/// <param name="Role">Who of the cast it is.</param>
/// <param name="Taste">The styles of the furniture, taken in turn.</param>
public sealed record Neighbour(string Name, string Role, int Level, int[] Rooms, string[] Taste)
{
    /// <summary>Spread over the game's levels, so that the player overtakes one after the other.</summary>
    public static IReadOnlyList<Neighbour> All { get; } =
    [
        new("Pip",  "girl",    5,  [1],            ["playful"]),
        new("Emil", "grandpa", 15, [1, 2],         ["modern"]),
        new("Rosa", "grandma", 30, [1, 2, 3],      ["classic"]),
        new("Vera", "artist",  55, [1, 2, 3, 101], ["playful", "classic", "modern"]),
    ];

    public string SocialId => $"neighbour-{Name.ToLowerInvariant()}";
    public string Face => $"Icons/hero_{Role}";

    /// <summary>The name in the player's language.</summary>
    public string LocalName => Translate("NAME");

    /// <summary>What the neighbour goes by on the practice network.</summary>
    public string Nickname => Translate("NICKNAME");

    string Translate(string kind) => QLocalizationManager.Instance.Translate($"TID_{kind}_{Role.ToUpperInvariant()}");

    /// <summary>The record of a player who has furnished these rooms.</summary>
    public QUserData CreateRecord()
    {
        var record = new QUserData();
        record.SetUserName(LocalName);
        var home = record.ownedHouses;
        foreach (int roomId in Rooms)
            if (QGameTableTools.FindHouseForRoom(roomId) is { } house) home.addHouse(house, roomId, false, false);

        var groups = home.houses.SelectMany(house => house.rooms).SelectMany(room => room.furnitureGroups)
            .Where(group => group.visible).ToList();
        foreach (var (turn, group) in groups.Index()) Furnish(group, turn);

        // Not earlier: to a player of that level, in that room, the furniture would open a further one, and it stands empty.
        record.SetFinishedLevel(Level - 1);
        record.SetLevel(Level);
        home.setCurrentRoom(home.newestRoom?.entry);
        return record;
    }

    /// <summary>Where the pieces have styles of other names, as on the terrace, the first is taken.</summary>
    void Furnish(QFurnitureGroupData group, int turn)
    {
        group.unlock(false);
        group.decorate(false);
        var pieces = group.availableSelectShowIds;
        if (pieces.Count == 0) return;
        string style = Taste[turn % Taste.Length];
        group.decorateWith(pieces.FirstOrDefault(
            piece => group.getDecoratedFurnitureEntry(piece)?.ArtRes.EndsWith(style, StringComparison.Ordinal) == true,
            pieces[0]));
    }
}
