using FernWick.Server;
using Microsoft.Extensions.Configuration;

// The game brings its own server along. This program is for several players on one computer, or for looking at the traffic:
//   dotnet run --project src/Server -- --port 3000 --data server.db
// The signing text, when the games have one, comes from the environment: FERNWICK_SigningText.
var options = new ConfigurationBuilder().AddEnvironmentVariables("FERNWICK_").AddCommandLine(args).Build();
int port = options.GetValue("port", 3000);
string database = options["data"] ?? "fernwick-server.db";

using var server = GameServer.Open(database, new ServerSettings { SigningText = options["SigningText"] ?? "" });
server.Log = Console.WriteLine;
await using var host = await GameServerHost.Start(server, port);
Console.WriteLine($"The game server listens on {host.Address}. Its players are in {Path.GetFullPath(database)}.");
await host.WaitForShutdown();
