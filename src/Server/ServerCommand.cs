using System.Globalization;
using System.Net.Sockets;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Configuration;

namespace FernWick.Server;

/// <summary>The server as a program of its own. Exit code 2: the command line is wrong; 1: the server can't start.</summary>
static class ServerCommand
{
    const string Help = """
        The FernWick game server, for several players on one computer. A single game needs none: it brings its own.

          --port NUMBER   the port to listen on, on this computer only (3000; 0 takes a free one)
          --data FILE     the file that keeps the players (fernwick-server.db)
          --content N     the version of the content that the games are told to use (none)
          --help          this text

        If the games have a signing text, put it into the environment variable FERNWICK_SigningText.
        """;

    static readonly string[] OptionNames = ["--port", "--data", "--content", "--SigningText"];

    public static async Task<int> Run(string[] args, TextWriter output, TextWriter errors)
    {
        if (args.Any(arg => arg is "--help" or "-h"))
        {
            output.WriteLine(Help);
            return 0;
        }
        if (FindFault(args) is { } fault) return Fail(2, $"{fault} --help lists the options.");

        var options = new ConfigurationBuilder().AddEnvironmentVariables("FERNWICK_").AddCommandLine(args).Build();
        if (!ushort.TryParse(options["port"] ?? "3000", CultureInfo.InvariantCulture, out ushort port))
            return Fail(2, $"--port takes a number from 0 to 65535, not '{options["port"]}'.");
        if (!ushort.TryParse(options["content"] ?? "0", CultureInfo.InvariantCulture, out ushort content))
            return Fail(2, $"--content takes the number of a version, not '{options["content"]}'.");
        if (options["data"] is "") return Fail(2, "--data needs the name of a file.");
        string database = Path.GetFullPath(options["data"] ?? "fernwick-server.db");
        try
        {
            var settings = new ServerSettings { SigningText = options["SigningText"] ?? "", ContentVersion = content };
            using var server = GameServer.Open(database, settings);
            server.Log = output.WriteLine;
            await using var host = await GameServerHost.Start(server, port);
            output.WriteLine($"The game server listens on {host.Address}. Its players are in {database}.");
            await host.WaitForShutdown();
            return 0;
        }
        catch (SqliteException)
        {
            return Fail(1, $"The players can't be kept in '{database}': it must be a file in a folder that exists and can be written.");
        }
        catch (Exception e) when (e is IOException or SocketException or UnauthorizedAccessException)
        {
            return Fail(1, $"The server can't start on port {port}: {e.GetBaseException().Message.TrimEnd('.')}.");
        }

        int Fail(int exitCode, string line)
        {
            errors.WriteLine(line);
            return exitCode;
        }
    }

    /// <summary>The configuration reader would silently ignore an unknown option, or one without its value.</summary>
    static string? FindFault(string[] args)
    {
        for (int i = 0; i < args.Length; i++)
        {
            string name = args[i].Split('=')[0];
            if (!OptionNames.Contains(name, StringComparer.OrdinalIgnoreCase)) return $"There is no option '{name}'.";
            if (name == args[i] && ++i == args.Length) return $"{name} needs a value.";
        }
        return null;
    }
}
