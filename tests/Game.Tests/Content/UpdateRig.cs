using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>A published game and a content server with a newer version, in which a new player has other coins.</summary>
sealed class UpdateRig : IDisposable
{
    public const int NewCoins = 4321;

    public static readonly int OldCoins = QTableManager.Shared.GetGameConfigByID(1)!.InitCoin;

    public UpdateRig(TestOptions? options = null)
    {
        options ??= new();
        SetCoins(NewCoins);
        Game = new TestGame(options with
        {
            Content = PublishedContent.Files,
            Settings = options.Settings with { ContentServer = Server.Url },
        });
    }

    public ContentServer Server { get; } = new();
    public TestGame Game { get; }

    /// <summary>The reasons of all failed downloads and checks since <see cref="Check"/>.</summary>
    public List<string> Failures { get; } = [];

    /// <summary>Tells which tables are in force.</summary>
    public int Coins => Game.Tables.GetGameConfigByID(1)!.InitCoin;

    public static QResourceManagerEx Bundles => QResourceManagerEx.Instance;

    public string[] Cached => Directory.Exists(CacheFolder)
        ? [.. Directory.GetFiles(CacheFolder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)]
        : [];

    string CacheFolder => Path.Combine(Game.Folder, "cache");

    public void SetCoins(int coins) => Server.Pack("table", folder =>
    {
        string file = Path.Combine(folder, "0", "game_config_0.json");
        JsonNode rows = JsonNode.Parse(File.ReadAllText(file))!;
        rows[0]!["init_coin"] = coins;
        File.WriteAllText(file, rows.ToJsonString());
    });

    /// <summary>Names the server's version, as a login does.</summary>
    public UpdateRig Announce()
    {
        Game.Send(ResourceOtaConfigGot.Create(
            new JsonObject { ["ota_version_android"] = $"{Server.List.Version}", ["min_native_version_android"] = "1" }));
        return this;
    }

    /// <summary>The first call that the game never makes. Returns when the check has ended or failed; true for an update.</summary>
    public bool Check()
    {
        bool? hasUpdate = null;
        uint version = (uint)Game.Logic<QResourceLogic>().currentOtaVersion;
        Failures.Clear();
        QEventManager.Instance.Listen<QGB_DownloadAssets>(report => Failures.AddRange(report.isSuccess ? [] : [report.errorMessage!]));
        Bundles.CheckResource(version, (found, _, _, _) => hasUpdate = found, Failures.Add);
        Game.Until(() => hasUpdate is not null || Failures.Count > 0);
        return hasUpdate == true;
    }

    /// <summary>The second call. Returns when all has been downloaded, or something has failed.</summary>
    public void Download()
    {
        Assert.Equal(1, Bundles.StartUpdateAssetBundle(new("table")));
        Game.Until(() => Bundles.ResourceUpdater is null || Failures.Count > 0).Wait(0.2);
    }

    public void Update()
    {
        Assert.True(Announce().Check());
        Download();
    }

    public void Dispose()
    {
        Server.Dispose();
        Game.Dispose();
    }
}
