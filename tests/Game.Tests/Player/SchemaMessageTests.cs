using System.Diagnostics;
using GameEvents;
using Proto;

namespace FernWick.Game.Tests;

/// <summary>Where the game meets the binary protocol.</summary>
public sealed class SchemaMessageTests
{
    public const string StartVerb = "list-start-assemblies";

    [Fact] // one test, because nothing empties the registry again
    public void An_avatar_request_is_refused_until_the_registry_is_set_up_and_then_framed()
    {
        using var game = new TestGame(new() { ExpectedErrors = ["Wrong proto type"] });
        game.Send(UserSyncCurAvatar.Create(7));
        Assert.Equal(["Wrong proto type! Msg.SetAvatarReq"], game.Errors);

        ProtoDic.Setup();
        game.Send(UserSyncCurAvatar.Create(7));
        Assert.Single(game.Errors);
        Assert.Equal([0x63, 0x01, 0x08, 0x07], QGameNetwork.Frame(new Msg.SetAvatarReq { Id = 7 }));
    }

    [Fact] // in a process of its own, where no other test has loaded anything
    public void The_start_does_not_load_the_protocol()
    {
        string[] arguments = ["exec", typeof(Program).Assembly.Location, StartVerb];
        using var game = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        string assemblies = game.StandardOutput.ReadToEnd();
        game.WaitForExit();

        Assert.Equal(0, game.ExitCode);
        Assert.Contains("FernWick.Game,", assemblies);
        Assert.DoesNotContain("FernWick.Protocol,", assemblies);
        Assert.DoesNotContain("Google.Protobuf,", assemblies);
    }

    /// <summary>Starts the game and prints the assemblies that are loaded then.</summary>
    internal static int ListStartAssemblies()
    {
        using var game = new TestGame();
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies()) Console.WriteLine(assembly.FullName);
        return 0;
    }
}
