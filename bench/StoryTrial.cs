/*
 * Furnishes the home in a random order for each seed and compares when and where stories were told
 * with when they fell due. Furnish drives a trial: it enters a room, buys pieces, notes what is
 * due, reads the stories away and sometimes raises the level. The number of pieces bought so far
 * serves as the clock: a listener stores it in _told when a story starts, NoteWhatIsDue stores it
 * in _due, and FindFaults compares both. Noting must come before reading, because reading lets the
 * player's clock go on.
 */
using System.Globalization;
using FernWick.Engine;
using FernWick.Game;
using GameEvents;

namespace FernWick.Bench;

/// <summary>
/// Furnishes the whole home in one order after another, with rooms changed and levels won in between, and looks whether each story is told
/// in the room that it is about, and before the player buys anything else.
/// </summary>
sealed class StoryTrial : IDisposable
{
    const int LastLevel = 60, LevelOfTerrace = 25;
    /// <summary>
    /// After 10 pieces this makes 17 levels, which WinLevels spreads to between 11 and 22.
    /// </summary>
    const double WinsForEachPiece = 1.7;    // brings a player to the last level while the kitchen is furnished

    /// <summary>Stories about no room that every player hears; the others depend on an answer, a lesson or a level.</summary>
    static readonly string[] AlwaysTold = ["soup", "closing_time", "next_saturday"];

    const double Look = 0.5, CalmSeconds = 5;

    /// <summary>
    /// Room is the current room when the story started, or 0 without one; Piece is the number of
    /// pieces bought by then.
    /// </summary>
    readonly record struct Told(string Story, int Room, int Piece);

    readonly Random _dice;
    readonly TestGame _game;
    readonly List<Told> _told = [];
    /// <summary>
    /// Maps the id of a story to the number of pieces bought when it was first seen to be due.
    /// </summary>
    readonly Dictionary<string, int> _due = [];
    readonly List<string> _bought = [];

    /// <summary>
    /// Coins, gems and tickets are plentiful so that prices don't limit the order, and the two
    /// introductions count as told already. The listener is set up with the game's services, so
    /// that it hears the stories from the start.
    /// </summary>
    StoryTrial(int seed)
    {
        _dice = new Random(seed);
        _game = new TestGame(new()
        {
            Stories = true,
            Seed = seed,
            Record = record =>
            {
                record.SetCoins(1_000_000);
                record.ModifyGems(100_000);
                record.ModifyTickets(100_000);
                foreach (string introduction in (string[])["new_player_1", "new_player_2"]) record.SetStoryPassed(introduction, 0);
            },
            Services = _ => QEventManager.Instance.Listen<StoryStart>(
                e => _told.Add(new(e.storyId, Home.currentRoom?.id ?? 0, _bought.Count))),
        });
    }

    static IReadOnlyList<QTableStory.Entry> Stories => QTableManager.Instance.GetStory().entries;
    static QStoryLogic Logic => QGameRuntime.Instance.GetLogic<QStoryLogic>()!;
    QUserData Record => _game.Record;
    static QHouseData Home => QGameRuntime.Instance.userData.ownedHouses.currentHouse!;

    public static int Run(string[] args)
    {
        // The first number is the count of orders. The second is the first seed, and it is heeded
        // only if exactly two numbers are given. To repeat order 7 alone, pass "1 7".
        int[] numbers = [.. args.Select(word => int.Parse(word, CultureInfo.InvariantCulture))];
        int count = numbers is [var given, ..] ? given : 20, first = numbers is [_, var second] ? second : 1, faults = 0;
        Parallel.For(first, first + count, new() { MaxDegreeOfParallelism = Math.Max(Environment.ProcessorCount / 4, 1) }, seed =>
        {
            using var trial = new StoryTrial(seed);
            // FindFaults yields its results lazily; gathering them here makes it run before the
            // trial is disposed of.
            string[] found = [.. trial.Furnish()];
            Interlocked.Add(ref faults, found.Length);
            if (found.Length > 0) Console.WriteLine($"order {seed}: {string.Join(' ', trial._bought)}\n  {string.Join("\n  ", found)}");
        });
        Console.WriteLine($"{count} orders, {faults} faults");
        return faults == 0 ? 0 : 1;
    }

    public void Dispose() => _game.Dispose();

    IEnumerable<string> Furnish()
    {
        Read();
        // Ends when no unlocked room is left undecorated. A visit brings up to five pieces and
        // stops early if the room offers none; then a room is drawn again.
        while (FindRoom() is { } room)
        {
            Enter(room);
            for (int pieces = _dice.Next(1, 6); pieces > 0 && Buy(); pieces--)
            {
                NoteWhatIsDue();
                Read();
                if (_dice.NextDouble() < 0.7) WinLevels();
            }
        }
        // Stories that wait for a level get their chance even if the pieces ran out earlier.
        if (Record.GetLevel() < LastLevel) WinLevelsUpTo(LastLevel);
        // A story whose teller was unknown when its piece was bought waits until its room is entered again.
        foreach (QRoomData room in Record.ownedHouses.houses.SelectMany(house => house.rooms).ToList()) Enter(room);
        return FindFaults();
    }

    // ---- the player

    QRoomData? FindRoom()
    {
        // Asked anew for each visit, since levels and finished rooms can open further ones.
        QRoomData[] open = [.. Record.ownedHouses.houses.SelectMany(house => house.rooms).Where(room => !room.decorated)];
        return open.Length == 0 ? null : open[_dice.Next(open.Length)];
    }

    void Enter(QRoomData room)
    {
        // Going into the room where the player already is would send no event and start nothing.
        if (room.id == Home.currentRoom?.id) return;
        Record.ownedHouses.setCurrentRoom(room.entry);
        ComeHome();
    }

    void ComeHome()
    {
        // The event stands for the return from a level and is also used for a change of room.
        // Stories that it sets off are read before anything else is bought.
        _game.Send(GameToHome.Create(false, false, null, null));
        Read();
    }

    /// <summary>About as many as the next piece costs.</summary>
    void WinLevels()
    {
        // The factor lies between 0.7 and 1.3. A result at or below the present level changes
        // nothing, so the level never falls here.
        int level = Math.Min((int)(_bought.Count * WinsForEachPiece * (0.7 + 0.6 * _dice.NextDouble())), LastLevel);
        if (level > Record.GetLevel()) WinLevelsUpTo(level);
    }

    /// <summary>The way back from a level leads home, where a room may open.</summary>
    void WinLevelsUpTo(int level)
    {
        // Sets the level directly instead of playing. A house that opens at this point can make a
        // story due, so this is noted before the way home gives it a chance to start.
        Record.SetLevel(level);
        if (level >= LevelOfTerrace) Record.ownedHouses.tryUnlockHouse(2, 101);
        NoteWhatIsDue();
        ComeHome();
    }

    bool Buy()
    {
        // Offers pieces that are unlocked and have a price, and also those that are decorated but
        // not yet furnished. Pieces that are only given can't be chosen by the first rule.
        QFurnitureGroupData[] offered = [.. _game.RoomData.furnitureGroups.Where(group =>
            group is { unlocked: true, entry.PriceType: not PriceType.OnlyGiven } or { decorated: true, isFurnished: false })];
        if (offered.Length == 0) return false;
        QFurnitureGroupData group = offered[_dice.Next(offered.Length)];
        // Styles count from 1 and the price list from 0, so style 3 has its price at index 2.
        int[] styles = [.. group.availableSelectShowIds.Where(show => group.entry!._ShowPriceType[show - 1] != PriceType.OnlyGiven)];
        // Counted before the furnishing, so that a story which starts during it already includes
        // this piece. For the third piece, both due and told are then 3, which is in time.
        _bought.Add(group.entry!.Name.Replace(' ', '_'));
        _game.Furnish(group.entry.PositionParam, styles[_dice.Next(styles.Length)]);
        return true;
    }

    /// <summary>Reads on until nothing follows any more, and closes what a story or a finished room has opened.</summary>
    void Read()
    {
        // Looks every half second and stops once five seconds have passed since the last look that
        // found a story or an open dialog. Any such look sets the count back to zero.
        for (double calm = 0; calm < CalmSeconds; calm += Look)
        {
            QGameDialogBase? top = _game.Top;
            if (top is not QMainDialog { IsCalm: true } || Logic.HasStoryRunning) calm = 0;
            // A line that has been continued is left alone until the next one shows. Other dialogs
            // and photo mode are closed with the back key, and at home an open decoration panel is
            // cancelled.
            if (top is QStoryDialogBase { isContinued: false } story) GoOn(story);
            else if (top is not (null or QMainDialog or QStoryDialogBase) || IsTakingPhoto) _game.PressBack();
            else if (top is QMainDialog) _game.Panel<QDecorationPanelBase>()?.onCancel();
            _game.Wait(Look);
        }
    }

    /// <summary>A finished room ends in photo mode.</summary>
    bool IsTakingPhoto => _game.Top is QMainDialog { uiBackgroundPanelElements.ActiveSelf: true, uiBackgroundPanelAll.ActiveSelf: false };

    /// <summary>Every tenth line is one too many.</summary>
    void GoOn(QStoryDialogBase story)
    {
        // Where skipping is offered, one step in ten skips the rest of the story.
        if (story.goSkip.IsActive && _dice.Next(10) == 0)
        {
            story.goSkip.GetBelow<Button>()!.Click();
            return;
        }
        // Takes one of the answers or the tap at random among those now shown. If none is shown,
        // the next look tries again.
        Node?[] all = [story.goOption1, story.goOption2, story.goOption3, story.goTapToContinue];
        Node[] ways = [.. all.OfType<Node>().Where(way => way.IsActive)];
        if (ways.Length > 0) ways[_dice.Next(ways.Length)].GetBelow<Button>()!.Click();
    }

    // ---- what should have happened

    void NoteWhatIsDue()
    {
        // Keeps the first count for each story: a later one would hide a delay. Stories without a
        // room have no due time.
        foreach (QTableStory.Entry story in Stories)
            if (RoomOf(story) is { } room && !_due.ContainsKey(story.Id) && IsDue(story, room)) _due[story.Id] = _bought.Count;
    }

    /// <summary>
    /// A story is due when the player is in its room, that room is unlocked, the story before it
    /// has passed and its own trigger is met. One about a newly opened room may be due from
    /// anywhere, and the unlocked room is its whole condition, hence the last arm.
    /// </summary>
    bool IsDue(QTableStory.Entry story, int room) =>
        (room == Home.currentRoom?.id || story.Trigger == (int)QStoryTriggerType.NewRoomUnlocked)
        && Record.ownedHouses.getUnlockedRoom(QTableManager.Instance.GetRoomByID(room)) is { } owned
        && (story.PreStoryId.Length == 0 || Record.IsStoryPassed(story.PreStoryId))
        && (QStoryTriggerType)story.Trigger switch
        {
            QStoryTriggerType.Beauty => owned.beautyValue >= int.Parse(story.Trigger2para, CultureInfo.InvariantCulture),
            QStoryTriggerType.FurnitureSet => owned.furnitureGroups.Any(group => $"{group.id}" == story.TriggerPara && group.isFurnished),
            QStoryTriggerType.FurnitureShown => owned.furnitureGroups.Any(group => $"{group.id}" == story.TriggerPara && !group.locked),
            _ => true,
        };

    /// <summary>The room that a story is about, or whose opening it tells; null for those that fit everywhere.</summary>
    static int? RoomOf(QTableStory.Entry story) => (QStoryTriggerType)story.Trigger switch
    {
        QStoryTriggerType.Beauty or QStoryTriggerType.NewRoomUnlocked => int.Parse(story.TriggerPara, CultureInfo.InvariantCulture),
        QStoryTriggerType.FurnitureSet or QStoryTriggerType.FurnitureShown => QTableManager.Instance.GetFurnitureGroupByID(
            int.Parse(story.TriggerPara, CultureInfo.InvariantCulture))!.RoomId,
        _ => null,
    };

    /// <summary>
    /// Checks stop at the first fault of a story: not told, then told in the wrong room, then told
    /// late. A story due with piece 4 and told with piece 5 is late. One that was told but never
    /// noted as due isn't checked for lateness.
    /// </summary>
    IEnumerable<string> FindFaults()
    {
        foreach (QTableStory.Entry story in Stories)
        {
            // The first telling counts. If there was none, Find returns the default value, whose
            // Story is null.
            Told told = _told.Find(other => other.Story == story.Id);
            int? about = RoomOf(story);
            if (told.Story is null)
            {
                // Being untold is a fault for stories about a room and for those in AlwaysTold;
                // others may stay untold.
                if (about is not null || AlwaysTold.Contains(story.Id)) yield return $"{story.Id} was never told";
            }
            else if (about is not { } room) continue;
            else if (told.Room != room && story.Trigger != (int)QStoryTriggerType.NewRoomUnlocked)
                yield return $"{story.Id} was told in room {told.Room}, not {room}";
            else if (_due.TryGetValue(story.Id, out int due) && told.Piece > due)
                yield return $"{story.Id} was due with piece {due} and told with {told.Piece}";
        }
    }
}
