using System.Net;
using System.Net.Sockets;
using System.Text;

namespace FernWick.Game.Tests;

public class SocketTests
{
    [Theory] // what arrives piece by piece, and the messages in it
    [InlineData("030041424305 0044", "ABC")]
    [InlineData("0300414243 0500 44 45464748", "ABC DEFGH")]
    [InlineData("03", "")]
    [InlineData("0000 030041 4243", " ABC")]
    public void Messages_are_cut_by_their_length(string pieces, string expected)
    {
        var received = new List<string>();
        var client = new QSocketClient(null, null, message => received.Add(Encoding.ASCII.GetString(message.ToArray())));
        foreach (string piece in pieces.Split(' ')) client.OnReceive(Convert.FromHexString(piece));
        Assert.Equal(expected, string.Join(' ', received));
    }

    [Fact]
    public async Task A_connection_that_the_other_side_closes_ends_once()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var (connected, ended, received) = (new TaskCompletionSource(), new TaskCompletionSource(), new TaskCompletionSource<byte[]>());
        var client = new QSocketClient(connected.SetResult, ended.SetResult, message => received.SetResult(message.ToArray()));
        client.Connect("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port);
        using (var other = await listener.AcceptTcpClientAsync())
        {
            await connected.Task.WaitAsync(TimeSpan.FromSeconds(10));
            client.SessionSend([1, 0, 42]);
            byte[] echo = new byte[3];
            await other.GetStream().ReadExactlyAsync(echo);
            await other.GetStream().WriteAsync(echo);
            Assert.Equal([42], await received.Task.WaitAsync(TimeSpan.FromSeconds(10)));
        }
        await ended.Task.WaitAsync(TimeSpan.FromSeconds(10));
        Assert.False(client.IsConnected);
    }
}
