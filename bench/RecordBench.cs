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
        QUserData record = LargeRecord();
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

    /// <summary>
    /// Three houses with ten rooms each and ten furniture groups in each room, all decorated. The tables get these rooms in place of their
    /// own, because a record drops what they don't know.
    /// </summary>
    public static QUserData LargeRecord()
    {
        JsonArray houses = [], roomRows = [], groupRows = [];
        for (int house = 1; house <= 3; house++)
        {
            JsonArray rooms = [];
            for (int room = (house * 1000) + 1; room <= (house * 1000) + 10; room++)
            {
                JsonArray groups = [];
                for (int group = (room * 100) + 1; group <= (room * 100) + 10; group++)
                {
                    groupRows.Add(new JsonObject { ["id"] = group, ["room_id"] = room });
                    groups.Add(new JsonObject
                    {
                        ["furnitureGroupId"] = group,
                        ["state"] = "decorated",
                        ["selectShowId"] = 2,
                        ["ownedSelectShowIds"] = new JsonArray(1, 2, 3),
                    });
                }
                roomRows.Add(new JsonObject { ["id"] = room });
                rooms.Add(new JsonObject { ["roomId"] = room, ["furnitureGroups"] = groups });
            }
            houses.Add(new JsonObject { ["houseId"] = house, ["rooms"] = rooms, ["roomIndex"] = 0 });
        }
        QTableManager.Instance.GetRoom().LoadTable(roomRows.ToJsonString());
        QTableManager.Instance.GetFurnitureGroup().LoadTable(groupRows.ToJsonString());

        var record = new QUserData();
        record.Load(new JsonObject { ["_ownedHouses"] = new JsonObject { ["houses"] = houses, ["houseIndex"] = 0 } });
        return record;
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
