using System.Net.Http.Headers;

namespace FernWick.Engine;

/// <summary>A partial download, beside its target. A second file holds the address and the version tag that the bytes belong to.</summary>
public sealed class UnfinishedFile(string target, string url)
{
    readonly string _bytes = target + ".download", _origin = target + ".tag";

    /// <summary>Deletes the partial download, so that the next one starts from the beginning.</summary>
    public void Drop()
    {
        File.Delete(_origin);
        File.Delete(_bytes);
    }

    /// <summary>
    /// Adds the Range header for what is missing, and returns the length of what is there; 0 when nothing can be resumed.
    /// </summary>
    internal long AskForRest(HttpRequestHeaders headers)
    {
        long length = File.Exists(_bytes) ? new FileInfo(_bytes).Length : 0;
        if (length == 0 || WholeFile.ReadText(_origin)?.Split('\n') is not [var address, [_, ..] tag] || address != url) return 0;
        headers.Range = new RangeHeaderValue(length, null);
        headers.TryAddWithoutValidation("If-Range", tag);
        return length;
    }

    internal FileStream Open(HttpResponseMessage response, bool goesOn, int bufferSize)
    {
        if (!goesOn)
        {
            // The old bytes go before the new version tag is written, so that a crash in between can't pair them.
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
            Drop();
            WholeFile.WriteText(_origin, $"{url}\n{TagOf(response)}");
        }
        return new FileStream(_bytes, FileMode.Append, FileAccess.Write, FileShare.None, bufferSize);
    }

    internal void Finish()
    {
        File.Move(_bytes, target, overwrite: true);
        File.Delete(_origin);
    }

    static string TagOf(HttpResponseMessage response) =>
        response.Headers.ETag is { IsWeak: false } tag ? tag.ToString() : response.Content.Headers.LastModified?.ToString("r") ?? "";
}
