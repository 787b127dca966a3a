using System.Diagnostics;
using GameEvents;
using Proto;

namespace FernWick.Game.Tests;

/// <summary>Where the game meets the binary protocol.</summary>
public sealed class SchemaMessageTests : IDisposable
{
    public const string StartVerb = "list-start-assemblies";

    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-schema").FullName;
    readonly List<string> _refusals = [];

    public SchemaMessageTests() => Log.Written += Hear;

    public void Dispose()
    {
        Log.Written -= Hear;
        Directory.Delete(_folder, true);
    }

    void Hear(string text, string trace, LogKind kind)
    {
        if (kind == LogKind.Error && text.StartsWith("Wrong proto type")) _refusals.Add(text);
    }

    [Fact] // one test, because nothing empties the registry again
    public void An_avatar_request_is_refused_until_the_registry_is_set_up_and_then_framed()
    {
        var game = new RecordGame(_folder, "me");
        game.Send(UserSyncCurAvatar.Create(7));
        Assert.Equal(["Wrong proto type! Msg.SetAvatarReq"], _refusals);

        ProtoDic.Setup();
        game.Send(UserSyncCurAvatar.Create(7));
        Assert.Single(_refusals);
        Assert.Equal([0x63, 0x01, 0x08, 0x07], QGameNetwork.Frame(new Msg.SetAvatarReq { Id = 7 }));
    }

    [Fact] // in a process of its own, where no other test has loaded anything
    public void The_start_does_not_load_the_protocol()
    {
        string[] arguments = ["exec", typeof(Program).Assembly.Location, StartVerb, _folder];
        using var game = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        string assemblies = game.StandardOutput.ReadToEnd();
        game.WaitForExit();

        Assert.Equal(0, game.ExitCode);
        Assert.Contains("FernWick.Game,", assemblies);
        Assert.DoesNotContain("FernWick.Protocol,", assemblies);
        Assert.DoesNotContain("Google.Protobuf,", assemblies);
    }

    /// <summary>Starts the game and prints the assemblies that are loaded then. The exit code is 1 when it didn't start.</summary>
    internal static int ListStartAssemblies(string folder)
    {
        var world = new World(new SetClock());
        world.Provide(GameContent.Files);
        world.Provide(new DataFolder(folder));
        bool hasStarted = false;
        QGameEventComponent.Create(new Node("ear", world.Kept)).Listen<GameStart>(_ => hasStarted = true);
        FernWickGame.Begin(world);
        if (!world.StepUntil(() => hasStarted, 60)) return 1;

        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies()) Console.WriteLine(assembly.FullName);
        return 0;
    }
}
