using System.Globalization;
using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using FernWick.Game;

namespace FernWick.Bench;

/// <summary>How long it takes to save and load a large record, and whether one survives that the game is killed.</summary>
static class RecordBench
{
    const int Rounds = 300;

    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };

    public static int Measure()
    {
        GameContent.LoadTables();
        string folder = Directory.CreateTempSubdirectory("fernwick-bench").FullName;
        var file = new RecordFile(Path.Combine(folder, "userData"), Console.Error.WriteLine);
        var record = new QUserData();
        record.Load(LargeRecord());
        string text = "";
        Report("save", 4, () => file.Write(text = record.ToJson().ToJsonString(Readable)));
        Report("load", 20, () => file.Read(saved => new QUserData().Load(JsonNode.Parse(saved)!.AsObject())));
        Console.WriteLine($"{text.Length / 1024} KB");
        Directory.Delete(folder, true);
        return 0;
    }

    static void Report(string name, double limit, Func<bool> work)
    {
        var times = new double[Rounds];
        // The first rounds are not counted: they compile the code.
        for (int i = -Rounds; i < Rounds; i++)
        {
            long start = Stopwatch.GetTimestamp();
            if (!work()) throw new IOException($"{name} has failed.");
            if (i >= 0) times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        Console.WriteLine(
            $"{name}: half below {times[Rounds / 2]:0.00} ms, 99 of 100 below {times[Rounds * 99 / 100]:0.00} ms (aim: {limit} ms)");
    }

    /// <summary>Three houses with ten rooms each and ten furniture groups in each room, all decorated.</summary>
    public static JsonObject LargeRecord()
    {
        static JsonArray Many(int count, Func<int, JsonNode> make) => new([.. Enumerable.Range(1, count).Select(make)]);
        var houses = Many(3, house => new JsonObject
        {
            ["houseId"] = house,
            ["rooms"] = Many(10, room => new JsonObject
            {
                ["roomId"] = (house * 1000) + room,
                ["furnitureGroups"] = Many(10, group => new JsonObject
                {
                    ["furnitureGroupId"] = (house * 100_000) + (room * 100) + group,
                    ["state"] = "decorated",
                    ["selectShowId"] = 2,
                    ["ownedSelectShowIds"] = new JsonArray(1, 2, 3),
                }),
            }),
            ["roomIndex"] = 0,
        });
        return new JsonObject { ["_ownedHouses"] = new JsonObject { ["houses"] = houses, ["houseIndex"] = 0 } };
    }

    public static int Kill(string[] args)
    {
        GameContent.LoadTables();
        int times = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 1000;
        int done = 0;
        // Each thread has a record of its own, which goes on growing from one death to the next.
        Parallel.For(0, 4, new ParallelOptions { MaxDegreeOfParallelism = 4 }, _ =>
        {
            string folder = Directory.CreateTempSubdirectory("fernwick-kills").FullName;
            while (Interlocked.Increment(ref done) is var number && number <= times)
            {
                long tickets = RecordWriter.Kill(typeof(RecordBench).Assembly.Location, folder, Random.Shared);
                if (number % 100 == 0) Console.WriteLine($"killed {number} times, {tickets} tickets");
            }
            Directory.Delete(folder, true);
        });
        Console.WriteLine($"{times} times killed in the middle of saving: nothing lost, nothing given twice.");
        return 0;
    }

    public static int Write(string[] args)
    {
        GameContent.LoadTables();
        return RecordWriter.Run(args[0]);
    }
}
