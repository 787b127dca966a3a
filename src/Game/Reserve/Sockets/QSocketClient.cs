/*
 * Holds one TCP connection at a time and cuts its byte stream into messages. ConnectServer starts
 * Run, which connects and then reads in a loop, passing each piece to OnReceive, where bytes
 * gather in _received until a message is whole. The field client tells which connection counts:
 * once it holds another or null, the end of an older one raises no disconnectCallback. Close
 * leaves half a message in _received, so call Init or OnRemove before connecting again.
 */
using System.Net.Sockets;

namespace FernWick.Game;

/// <summary>Why a connection has ended.</summary>
public enum DisType { Exception, Disconnect }

/// <summary>
/// A TCP connection with length-prefixed messages: two bytes, the low one first, then so many bytes. What is sent goes out as it is given.
/// The callbacks come on threads of the network.
/// </summary>
public sealed class QSocketClient(Action? connectCallback, Action? disconnectCallback, Action<MemoryStream>? receiveCallback)
{
    public const int MAX_READ = 8192;
    const int TimeOut = 1000;
    const int LengthBytes = 2;

    readonly byte[] byteBuffer = new byte[MAX_READ];
    readonly List<byte> _received = [];
    TcpClient? client;

    public bool IsConnected => client is { Connected: true };

    /// <summary>Bytes that wait for the rest of their message.</summary>
    public int RemainingBytes() => _received.Count;

    public void Init() => _received.Clear();

    public void Connect(string address, int port) => ConnectServer(address, port);

    public void ConnectServer(string host, int port)
    {
        var connection = client = new TcpClient { SendTimeout = TimeOut, ReceiveTimeout = TimeOut, NoDelay = true };
        Log.Info($"connect server {host} {port}");
        _ = Run(connection, host, port);
    }

    async Task Run(TcpClient connection, string host, int port)
    {
        try
        {
            await connection.ConnectAsync(host, port);
            connectCallback?.Invoke();
        }
        catch (Exception e)
        {
            Log.Error($"network: OnConnect Exception: {e.GetType().Name}, {e.StackTrace}");
            // A failed attempt is logged and closed without disconnectCallback; an exception from
            // connectCallback ends here too. The check spares a newer connection that has taken
            // this one's place.
            if (client == connection) Close();
            return;
        }
        try
        {
            var stream = connection.GetStream();
            while (client == connection)
            {
                int length = await stream.ReadAsync(byteBuffer);
                // A read of zero bytes means that the other side has ended its stream.
                if (length == 0)
                {
                    OnDisconnected(connection, DisType.Disconnect, "the other side has closed the connection");
                    return;
                }
                OnReceive(byteBuffer.AsSpan(0, length));
            }
        }
        catch (Exception e)
        {
            OnDisconnected(connection, DisType.Exception, e.StackTrace ?? e.Message);
        }
    }

    /// <summary>Takes what has arrived and hands on every message that is complete.</summary>
    internal void OnReceive(ReadOnlySpan<byte> bytes)
    {
        _received.AddRange(bytes);
        int start = 0;
        // Example: 03 00 41 42 43 05 00 gives length 3, hands on 41 42 43 and moves start to 5.
        // The two bytes left fail the loop condition and stay in _received for the next read.
        while (_received.Count - start > LengthBytes)
        {
            int length = _received[start] | (_received[start + 1] << 8);
            if (_received.Count - start - LengthBytes < length) break;
            receiveCallback?.Invoke(new MemoryStream([.. _received.GetRange(start + LengthBytes, length)]));
            start += LengthBytes + length;
        }
        _received.RemoveRange(0, start);
    }

    /// <summary>A connection that was closed here, or replaced by another, ends in silence.</summary>
    void OnDisconnected(TcpClient connection, DisType kind, string message)
    {
        if (client != connection) return;
        Log.Warning($"network: OnDisconnected: {kind} {message}");
        // Closed before the callback, so that disconnectCallback may connect again without losing
        // its new connection here.
        Close();
        disconnectCallback?.Invoke();
    }

    public void SessionSend(byte[] bytes) => WriteMessage(bytes);

    public void SendMessage(QByteBuffer buffer)
    {
        // ToBytes throws on a closed buffer, so it must come first. The buffer is used up even if
        // nothing could be sent.
        WriteMessage(buffer.ToBytes());
        buffer.Close();
    }

    public void WriteMessage(byte[] bytes)
    {
        if (client is { Connected: true } connection) _ = Write(connection, bytes);
        else Log.Error("network: WriteMessage client not connected");
    }

    static async Task Write(TcpClient connection, byte[] bytes)
    {
        try
        {
            await connection.GetStream().WriteAsync(bytes);
        }
        catch (Exception e)
        {
            Log.Error($"OnWrite--->>>{e.Message}");
        }
    }

    public void Close()
    {
        var connection = client;
        // Cleared before the socket closes, so that the read which then fails finds its connection
        // no longer current.
        client = null;
        connection?.Close();
    }

    public void OnRemove()
    {
        Close();
        _received.Clear();
    }

    public void PrintBytes() => Log.Error(Convert.ToHexString(byteBuffer));
}
