using FernWick.Server;

namespace FernWick.Game;

/// <summary>
/// The game server that comes with the game. It answers under an address of its own, in this process: nothing listens on
/// the network, and the player can play offline for ever. Its players are in the data folder.
/// </summary>
public sealed class InnerServer : IDisposable
{
    public const string Address = "inside://server";
    const string DatabaseName = "server.db";

    readonly World _world = World.Current;
    readonly string _database = World.Current.Get<DataFolder>().ClearPathOf(DatabaseName);
    readonly ServerSettings _settings =
        World.Current.Get<ServerSettings>() with { SigningText = World.Current.Get<GameSettings>().SigningText };
    readonly Lock _gate = new();
    List<Resident>? _arriving;
    string _namedIn = "";
    GameServer? _server;
    bool _isOver;

    public static bool Serves(string url) => url.StartsWith(Address, StringComparison.Ordinal);

    /// <summary>Answers on another thread; <paramref name="done"/> is called on the game's, in a later frame.</summary>
    public void Post(string url, byte[] body, IReadOnlyDictionary<string, string> headers, Action<ServerReply> done)
    {
        var request = new ServerRequest
        {
            Method = "POST",
            Path = url[Address.Length..],
            Authorization = headers.GetValueOrDefault("authorization", ""),
            CheckSum = headers.GetValueOrDefault("checksumflag", ""),
            Body = body,
        };
        // Furnishing the neighbours' homes takes a while and reads the tables, so it is done on this thread, and only at the first request
        // that concerns friends.
        if (request.Path is "/v2/file/batch_load_user_files" or "/v2/mail/send_new_mail") WelcomeNeighbours();
        // A world on a set clock outruns real time: its replies would come after any number of frames.
        if (_world.Clock is SetClock) Reply();
        else Task.Run(Reply);

        void Reply()
        {
            var reply = Answer(request);
            _world.Post(() => done(reply));
        }
    }

    /// <summary>They move in again under other names when the player changes the language.</summary>
    void WelcomeNeighbours()
    {
        string language = QLocalizationManager.Instance.CurrentLang;
        if (language == _namedIn) return;
        _namedIn = language;
        _arriving = [.. Neighbour.All.Select(Settle)];
    }

    static Resident Settle(Neighbour neighbour) =>
        new(neighbour.SocialId, neighbour.LocalName, neighbour.Face, neighbour.CreateRecord().ToJson().ToJsonString());

    ServerReply Answer(ServerRequest request)
    {
        // The first request opens the store, the others wait for that.
        lock (_gate)
        {
            // The next game may have the store open already.
            if (_isOver) return new ServerReply(503, "");
            try
            {
                _server ??= Open();
                if (_arriving is { } neighbours)
                {
                    neighbours.ForEach(_server.SetResident);
                    Interlocked.CompareExchange(ref _arriving, null, neighbours); // others may have come meanwhile
                }
                return _server.Handle(request);
            }
            catch (Exception e)
            {
                Log.Error($"The game's own server can't answer: {e.GetType().Name}\n{e.StackTrace}");
                return new ServerReply(500, "");
            }
        }
    }

    GameServer Open()
    {
        var server = GameServer.Open(_database, _settings, new ClockTime(_world.Clock));
        server.Log = line => Log.Warning($"Server: {line}");
        return server;
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _isOver = true;
            _server?.Dispose();
            _server = null;
        }
    }
}
