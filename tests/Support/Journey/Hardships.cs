using GameEvents;

namespace FernWick.Support;

/// <summary>Counts how often the levels were hard on the player of a <see cref="Journey"/>, and what helped.</summary>
public sealed class Hardships
{
    public int Tries { get; private set; }
    public int Wins { get; private set; }

    /// <summary>Levels that went on with more moves, for gems or for a video.</summary>
    public int BoughtContinues { get; private set; }
    public int WatchedContinues { get; private set; }

    /// <summary>Tries that were made easier after several lost ones.</summary>
    public int HelpedTries { get; private set; }

    /// <summary>Levels that could not begin without more energy.</summary>
    public int EnergyShortages { get; private set; }

    /// <summary>Each game of the same player tells it.</summary>
    public void Listen(QEventManager events)
    {
        events.Listen<FinishM3Level>(_ => Wins++);
        events.Listen<PurchaseContinue>(_ => (BoughtContinues, WatchedContinues) = (BoughtContinues + 1, WatchedContinues - 1));
        events.Listen<EraseIncreaseMove>(_ => WatchedContinues++);      // follows either way
        events.Listen<EraseStartGame>(e =>
        {
            Tries++;
            if (e.extraData is { hasLevelProtect: true }) HelpedTries++;
        });
        events.Listen<ShowEnergyDialog>(_ => EnergyShortages++);
    }
}
