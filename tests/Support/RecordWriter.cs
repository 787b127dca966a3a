using System.Globalization;

namespace FernWick.Support;

/// <summary>
/// A game that buys a ticket for a coin as fast as it can, until somebody kills it. It prints the tickets it has after
/// each purchase that is done, so that one can look whether the next start finds them.
/// </summary>
static class RecordWriter
{
    public const string Verb = "write-record";
    const int Coins = 1_000_000;

    public static int Run(string folder)
    {
        using TestGame game = Open(folder);
        QUserData record = game.Record;
        if (record.GetTickets() == 0) record.SetCoins(Coins);
        while (record.GetCoins() > 0)
        {
            QEventManager.Instance.Send(GameEvents.UserCheckAndCostItem.Create(QUserData.ItemType.COIN, 1,
                isPaid => QEventManager.Instance.Send(GameEvents.UserAddItem.Create(QUserData.ItemType.TICKET, isPaid ? 1 : 0, "")), ""));
            Console.WriteLine(record.GetTickets());
        }
        return 0;
    }

    /// <summary>The tickets that a start finds after the kill; throws when one was paid for and not given, or the reverse.</summary>
    public static long Check(string folder)
    {
        using TestGame game = Open(folder);
        (long coins, long tickets) = (game.Record.GetCoins(), game.Record.GetTickets());
        if (tickets > 0 && coins + tickets != Coins)
            throw new InvalidDataException($"{coins} coins and {tickets} tickets are not {Coins}.");
        return tickets;
    }

    static TestGame Open(string folder) => new(new() { Folder = folder });

    /// <summary>Starts the game, kills it after some purchases and looks at what is left. Gives the number of tickets.</summary>
    public static long Kill(string program, string folder, Random random)
    {
        using var game = System.Diagnostics.Process.Start(new System.Diagnostics.ProcessStartInfo("dotnet", ["exec", program, Verb, folder])
        {
            RedirectStandardOutput = true,
        })!;
        long confirmed = 0;
        int purchases = random.Next(1, 20);
        for (int i = 0; i < purchases && game.StandardOutput.ReadLine() is { } line; i++)
            confirmed = long.Parse(line, CultureInfo.InvariantCulture);
        SpinWait.SpinUntil(() => false, TimeSpan.FromMilliseconds(random.NextDouble() * 3));
        game.Kill();
        game.WaitForExit();
        while (game.StandardOutput.ReadLine() is { } line)
            if (long.TryParse(line, out long last)) confirmed = Math.Max(confirmed, last);

        long found = Check(folder);
        // The last line may have been cut, or the last purchase was saved but not told any more.
        return found >= confirmed ? found : throw new InvalidDataException($"{confirmed} tickets were there, {found} are left.");
    }
}
