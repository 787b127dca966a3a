using System.Text;

namespace FernWick.Engine;

/// <summary>
/// An HTTP request on its way and then its reply. A routine can yield it to wait for its end. Except for its lengths
/// nothing changes before <see cref="IsDone"/>.
/// </summary>
public sealed class Request : Wait
{
    internal readonly CancellationTokenSource Cancellation = new();
    internal long ReceivedSoFar, Expected;
    internal long LargestReply = int.MaxValue;

    internal Request(string url) => Url = url;

    public string Url { get; }
    public bool IsDone { get; private set; }

    /// <summary>True when a reply came and its status tells of success.</summary>
    public bool IsOk => IsDone && Error.Length == 0;

    /// <summary>Why it failed; empty as long as it didn't.</summary>
    public string Error { get; private set; } = "";

    /// <summary>The status code of the reply, 0 without one.</summary>
    public int Status { get; private set; }

    /// <summary>The reply, that of a failure too; empty when it went into a file.</summary>
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Bytes of the reply so far.</summary>
    public long Received => Interlocked.Read(ref ReceivedSoFar);

    /// <summary>How many bytes a resumed download found on disk.</summary>
    public long StartLength { get; internal set; }

    /// <summary>0 to 1; stays at 0 until the end when the server doesn't tell the length.</summary>
    public float Progress =>
        IsDone ? 1 : Interlocked.Read(ref Expected) is > 0 and var expected ? Math.Min(Received / (float)expected, 1) : 0;

    /// <summary>Ends it as failed, unless it is done.</summary>
    public void Cancel()
    {
        if (!IsDone) Cancellation.Cancel();
    }

    internal void End(int status, byte[] bytes, string error)
    {
        Status = status;
        Bytes = bytes;
        Error = error;
        IsDone = true;
        Cancellation.Dispose();
    }

    internal override bool IsOver(GameTime time, Routine routine) => IsDone;
}
