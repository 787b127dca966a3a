/*
 * Starts a game server on a new database in a temporary folder and lets 200 players talk to it
 * over HTTP at the same time. Play logs in, saves about once a second until the time is up, and
 * logs in again to compare the last version sent with the one stored. Login and the saves go
 * through Ask, which signs, sends and times a request. The sum of the differences is printed and
 * becomes the exit code.
 */
using System.Globalization;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;
using System.Text.Json.Nodes;
using FernWick.Server;

namespace FernWick.Bench;

/// <summary>Many players at one server: each logs in and then saves once a second.</summary>
static class ServerLoad
{
    const int Players = 200;

    public static async Task<int> Run(string[] args)
    {
        GameContent.LoadTables();
        int seconds = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 20;
        string folder = Directory.CreateTempSubdirectory("fernwick-load").FullName;
        using var server = GameServer.Open(Path.Combine(folder, "server.db"));
        server.Log = Console.Error.WriteLine;
        await using var host = await GameServerHost.Start(server, 0);
        using var http = new HttpClient { BaseAddress = new Uri(host.Address) };
        // The tables must be loaded before this, because LargeRecord puts its own rows into them.
        // The players all send this same text.
        string data = RecordBench.LargeRecord().ToJson().ToJsonString();
        var times = new ConcurrentBag<double>();

        await Login("first"); // compiles the code
        // Keeps the slow first request out of the figures.
        times.Clear();

        int lost = (await Task.WhenAll(Enumerable.Range(0, Players).Select(Play))).Sum();
        // Sorted times give the figures by position: of 1000 requests, entry 500 is the half and
        // entry 990 the 99th part. The array can't be empty, as each player logs in.
        var sorted = times.Order().ToArray();
        Console.WriteLine($"{Players} players, {sorted.Length} requests of {data.Length / 1024} KB in {seconds} s: half answered within " +
            $"{sorted[sorted.Length / 2]:0.0} ms, 99 of 100 within {sorted[sorted.Length * 99 / 100]:0.0} ms "
            + $"(aim: 50 ms), {lost} saves lost");
        Directory.Delete(folder, true);
        return lost;

        async Task<int> Play(int number)
        {
            // Spreads the players over a second, so that they don't save in step.
            await Task.Delay(Random.Shared.Next(1000));
            string device = $"player{number}", token = (string)(await Login(device))["session_token"]!;
            int saves = 0;
            for (var end = Stopwatch.StartNew(); end.Elapsed.TotalSeconds < seconds;)
            {
                // The second starts before the request, so saves keep a rhythm of one second; an
                // answer that takes longer is followed by the next save at once.
                var next = Task.Delay(1000);
                saves++;
                // The number of the save goes along as the version under the device's name. With
                // three dollar signs, single braces stay JSON and triple ones insert a value.
                await Ask("/v2/file/save_file",
                    $$$"""{"files":[{"data_id":"1","data":{{{data}}},"ver_map":{"{{{device}}}":{{{saves}}}}}]}""", token);
                await next;
            }
            // If save 20 was the last and version 18 is stored, two are lost.
            int stored = (int)(await Login(device))["file"]!["ver_map"]![device]!;
            return saves - stored;
        }

        Task<JsonNode> Login(string device) => Ask("/v2/login/login",
            $$$"""{"projectId":"veran_del","credential":{"type":"Device","device_id":"{{{device}}}"},"file_data_id":"1"}""", "");

        async Task<JsonNode> Ask(string path, string body, string token)
        {
            long start = Stopwatch.GetTimestamp();
            using var request =
                new HttpRequestMessage(HttpMethod.Post, path) { Content = new StringContent(body, Encoding.UTF8, "application/json") };
            request.Headers.TryAddWithoutValidation("authorization", $"bearer {token}");
            // The signature covers the same UTF-8 bytes that are sent as the body, so both must
            // come from one string.
            request.Headers.TryAddWithoutValidation("checksumflag", GameServer.Sign(Encoding.UTF8.GetBytes(body), ""));
            using var reply = await http.SendAsync(request);
            var answer = JsonNode.Parse(await reply.Content.ReadAsStringAsync())!;
            // Counts the time until the whole answer is read, also for an answer that is refused
            // below. A refusal throws and fails the whole run.
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            return (string?)answer["err_code"] == "OK"
                ? answer
                : throw new InvalidDataException($"{path}: {answer["err_code"]}, {answer["err_msg"]}");
        }
    }
}
