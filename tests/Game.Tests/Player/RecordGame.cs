using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>
/// A running game as far as the player's record goes: the record, its logic and the login, in a data folder of its own.
/// Several can run side by side, like several computers.
/// </summary>
sealed class RecordGame
{
    public RecordGame(string folder, string device, params string[] servers)
    {
        World = new World(new SetClock());
        World.Provide(new DataFolder(folder));
        World.Provide(new Preferences(Path.Combine(folder, "preferences.json")));
        World.Provide(new GameSettings { MainServers = servers });
        World.Provide(GameContent.Files);
        World.Provide<ITextIds>(new TextIds());
        World.Get<Preferences>().Set("udid", device);

        // Without being active the runtime holds the record, but doesn't start the rest of the game.
        Runtime = new Node("Runtime", active: false).Add<QGameRuntime>();
        Runtime.userData = QUserDataLogic.CreateRecord();
        QUserDataLogic.LoadFromLocal(Record);
        Logic = new Node("Record").Add<QUserDataLogic>();
        new Node("Login").Add<QLoginLogic>();
        new Node("Account").Add<QAccountLogic>();
        QEventManager.Instance.Listen<SocialRetriveLogin>(question => question.callback(false));
        Note<UserDataLoaded>();
        Note<LoginFinished>();
        Note<UserProfilesMergeConflict>();
        Note<ShowUserConflict>();
        QEventManager.Instance.Listen<UserDataStableFromServer>(sent => Heard.Add($"Stable {sent.success}"));
        QEventManager.Instance.Listen<IsInGame>(question => question.callback(false));
    }

    public World World { get; }
    public QGameRuntime Runtime { get; }
    public QUserDataLogic Logic { get; }
    public QUserData Record => Runtime.userData;
    public List<string> Heard { get; } = [];
    public string RecordPath => World.Get<DataFolder>().PathOf($"userData{Record.GetClientId()}");

    void Note<T>() where T : QGameEvent => QEventManager.Instance.Listen<T>(_ => Heard.Add(typeof(T).Name));

    public void Send(QGameEvent sent)
    {
        World.Current = World;
        QEventManager.Instance.Send(sent);
    }

    /// <summary>Logs in and waits until the game has been told how it went.</summary>
    public RecordGame Login()
    {
        Heard.Clear();
        Send(StartLogin.Create());
        return Wait(() => Heard.Exists(name => name.StartsWith("Stable") || name == nameof(UserProfilesMergeConflict)));
    }

    public void Choose(QUserVersionMap.RecordMergeResult choice)
    {
        World.Current = World;
        QAccountManager.Instance.ProcessUserChoice(choice);
    }

    /// <summary>Presses the button of that name in the topmost dialog.</summary>
    public RecordGame Click(string button)
    {
        World.Current = World;
        QUIManager.Instance.GetTop()!.Node.FindDeep(button)!.Get<Button>()!.Click();
        return Pass(1);
    }

    /// <summary>Lets time pass, for the game and for the server, until the condition holds.</summary>
    public RecordGame Wait(Func<bool> condition)
    {
        World.Current = World;
        for (int i = 0; i < 5000 && !condition(); i++)
        {
            World.Step(1 / 60.0);
            Thread.Sleep(1);
        }
        Assert.True(condition(), string.Join(", ", Heard));
        return this;
    }

    public RecordGame Pass(double seconds)
    {
        for (double time = 0; time < seconds; time += 1 / 60.0) World.Step(1 / 60.0);
        return this;
    }

    /// <summary>Waits until the server has everything.</summary>
    public RecordGame WaitForSync() => Wait(() => Record.processId > 0 && Record.syncId == Record.processId);

    /// <summary>Ends as the player would end it.</summary>
    public void Quit()
    {
        World.Current = World;
        World.Quit();
        World.Find<InnerServer>()?.Dispose();
    }

    /// <summary>What the file says at this moment: what the next start would find.</summary>
    public JsonObject Saved() => JsonNode.Parse(File.ReadAllText(RecordPath))!.AsObject();
}
