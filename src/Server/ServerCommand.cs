/*
 * Turns a command line into server settings, starts the server and waits until it is shut down.
 * Run lets FindFault reject unknown or incomplete options first, because the configuration builder
 * would not report them, and then converts each value with a small reader. The readers signal a
 * bad value with a FormatException, which Run turns into one line of error text and exit code 2.
 * Failures to open the database or to listen on the port end in exit code 1.
 */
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
          --letters FILE  letters to the players, besides those of the game (letters.txt, if there is one)
          --update URL    the page behind "Update" (none)
          --groups LIST   groups of tables to spread the players over: 0,0,1 gives every third one Tables/1 (all play with Tables/0)
          --content N     the version of the content that the games are told to use (none)
          --help          this text

        If the games have a signing text, put it into the environment variable FERNWICK_SigningText.
        """;

    const string UsualLetters = "letters.txt";

    static readonly string[] OptionNames = ["--port", "--data", "--letters", "--update", "--groups", "--content", "--SigningText"];

    public static async Task<int> Run(string[] args, TextWriter output, TextWriter errors)
    {
        // Comes before the check for faults, so that the help also appears when another argument
        // is wrong.
        if (args.Any(arg => arg is "--help" or "-h"))
        {
            output.WriteLine(Help);
            return 0;
        }
        if (FindFault(args) is { } fault) return Fail(2, $"{fault} --help lists the options.");

        // The source added last wins, so --port on the command line overrides FERNWICK_port in the
        // environment; the prefix is stripped from the names of the variables.
        var options = new ConfigurationBuilder().AddEnvironmentVariables("FERNWICK_").AddCommandLine(args).Build();
        ushort port;
        string database;
        ServerSettings settings;
        try
        {
            port = ReadNumber(options, "port", 3000);
            // A missing option takes the usual file, but an empty one, as in "--data=", is
            // refused. The full path makes the later messages show which folder is meant.
            database = options["data"] is "" ? throw new FormatException("--data needs the name of a file.")
                : Path.GetFullPath(options["data"] ?? "fernwick-server.db");
            settings = new ServerSettings
            {
                SigningText = options["SigningText"] ?? "",
                ContentVersion = ReadNumber(options, "content", 0),
                TableGroups = ReadGroups(options["groups"] ?? ""),
                UpdatePage = ReadAddress(options["update"] ?? ""),
                Letters = [.. LetterFile.OwnLetters, .. ReadLetters(options["letters"], output, errors)],
            };
        }
        catch (FormatException wrong)
        {
            return Fail(2, wrong.Message);
        }

        try
        {
            // Disposal runs in reverse order of declaration, so the host is gone before the server
            // that it was started with.
            using var server = GameServer.Open(database, settings);
            // Set before the host starts, so that lines logged during the start are printed too.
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
            // The innermost exception names the actual cause; its own full stop is trimmed because
            // the sentence adds one.
            return Fail(1, $"The server can't start on port {port}: {e.GetBaseException().Message.TrimEnd('.')}.");
        }

        int Fail(int exitCode, string line)
        {
            errors.WriteLine(line);
            return exitCode;
        }
    }

    /// <summary>
    /// An absent option gives the default, but a text that is present must parse: 65535 passes,
    /// while 65536, -1 and an empty text throw.
    /// </summary>
    static ushort ReadNumber(IConfiguration options, string name, ushort otherwise) =>
        options[name] is not { } text ? otherwise
        : ushort.TryParse(text, CultureInfo.InvariantCulture, out ushort number) ? number
        : throw new FormatException($"--{name} takes a number from 0 to {ushort.MaxValue}, not '{text}'.");

    /// <summary>
    /// "0,0,1" gives the list 0, 0, 1, with order and repeats kept because they set the
    /// proportions. Empty parts are skipped, so an empty text gives an empty list; 256 is too large
    /// for a byte and throws.
    /// </summary>
    static List<int> ReadGroups(string list)
    {
        var groups = new List<int>();
        foreach (string part in list.Split(',', StringSplitOptions.RemoveEmptyEntries))
            groups.Add(byte.TryParse(part, CultureInfo.InvariantCulture, out byte group)
                ? group
                : throw new FormatException($"--groups takes the numbers of folders in Tables, like 0,0,1, not '{list}'."));
        return groups;
    }

    static string ReadAddress(string text) =>
        text == "" || (Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            ? text
            : throw new FormatException($"--update takes an address that begins with https:// or http://, not '{text}'.");

    /// <summary>Only the usual file may be missing.</summary>
    static List<Letter> ReadLetters(string? file, TextWriter output, TextWriter errors)
    {
        // Null means that the option was not given. A file that was named goes on to the read
        // below, where its absence becomes an error.
        if (file == null && !File.Exists(UsualLetters)) return [];
        file ??= UsualLetters;
        try
        {
            // The callback only prints a fault together with the file's name; it does not itself
            // stop the start.
            var letters = LetterFile.Read(File.ReadAllText(file), fault => errors.WriteLine($"{file}, {fault}"));
            output.WriteLine($"Letters in {file}: {letters.Count}.");
            return letters;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // Rethrown as the exception type that Run reports with exit code 2; an empty file name
            // arrives here as an ArgumentException.
            throw new FormatException($"--letters needs a file that can be read, not '{file}'.");
        }
    }

    /// <summary>The configuration reader would silently ignore an unknown option, or one without its value.</summary>
    static string? FindFault(string[] args)
    {
        // Handles both spellings. "--port=3000" is one argument, whose name differs from the
        // whole, so nothing is skipped; in "--port 3000" they are equal and ++i steps over the
        // value. That value is not examined: in "--port --data x", "--data" counts as the port's
        // value and "x" is reported as an unknown option.
        for (int i = 0; i < args.Length; i++)
        {
            string name = args[i].Split('=')[0];
            if (!OptionNames.Contains(name, StringComparer.OrdinalIgnoreCase)) return $"There is no option '{name}'.";
            if (name == args[i] && ++i == args.Length) return $"{name} needs a value.";
        }
        return null;
    }
}
