/*
 * Runs one web-socket at a time and joins the pieces it receives into whole messages. Connect
 * drops the old connection and starts Run, which stays in its receive loop until the other side
 * closes, an exception comes or Close aborts it. Run compares its own connection with the field
 * client to tell a wanted end from a failure.
 */
using System.Net.WebSockets;

namespace FernWick.Game;

/// <summary>A web-socket connection for binary messages. The callbacks come on threads of the network.</summary>
public sealed class QWebSocketClient(Action? connectCallback, Action<string>? disconnectCallback,
    Action<byte[]>? receiveCallback, Action<string>? errorCallback)
{
    const int LargestMessage = 1024 * 1024;

    ClientWebSocket? client;

    public bool IsConnected => client is { State: WebSocketState.Open };

    public void Connect(string address, string host)
    {
        Close();
        var connection = client = new ClientWebSocket();
        connection.Options.SetRequestHeader("Host", host);
        _ = Run(connection, new Uri($"ws://{address}"));
    }

    async Task Run(ClientWebSocket connection, Uri address)
    {
        try
        {
            await connection.ConnectAsync(address, CancellationToken.None);
            connectCallback?.Invoke();
            byte[] piece = new byte[QSocketClient.MAX_READ];
            var message = new MemoryStream();
            while (true)
            {
                var part = await connection.ReceiveAsync(piece, CancellationToken.None);
                if (part.MessageType == WebSocketMessageType.Close) break;
                message.Write(piece, 0, part.Count);
                // The limit counts the joined message, not one piece: 20000 bytes need at least
                // three reads of up to 8192 and pass, while anything above 1048576 throws and ends
                // the connection through errorCallback.
                if (message.Length > LargestMessage) throw new IOException("The message is too long.");
                if (!part.EndOfMessage) continue;
                receiveCallback?.Invoke(message.ToArray());
                // The stream is reused for the next message; the receiver keeps its own array,
                // because ToArray copies.
                message.SetLength(0);
            }
            if (client == connection) client = null;
            disconnectCallback?.Invoke(connection.CloseStatusDescription ?? "");
        }
        catch (Exception e)
        {
            // Closing it here ends the wait for the next message, which is no error.
            if (client != connection) return;
            // DebugClose leaves client set, so its abort gets this far and is reported, unlike
            // that of Close.
            client = null;
            errorCallback?.Invoke(e.Message);
        }
        finally
        {
            connection.Dispose();
        }
    }

    public void Close()
    {
        var connection = client;
        // Must be cleared before Abort, or Run would take the abort for a network error.
        client = null;
        connection?.Abort();
    }

    /// <summary>Ends the connection as if the network had.</summary>
    public void DebugClose() => client?.Abort();

    public void SendMessage(byte[] data)
    {
        if (client is { State: WebSocketState.Open } connection) _ = Send(connection, data);
        else Log.Info("QWebSocketClient.SendMessage: client has not connected to server! Ignore...");
    }

    static async Task Send(ClientWebSocket connection, byte[] data)
    {
        try
        {
            // The true marks the end of a message, so each call sends exactly one.
            await connection.SendAsync(data, WebSocketMessageType.Binary, true, CancellationToken.None);
        }
        catch (Exception e)
        {
            Log.Error($"QWebSocketClient.SendMessage: exception {e}");
        }
    }
}
