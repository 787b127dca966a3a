using System.IO.Compression;

namespace FernWick.Game;

/// <summary>Compressed bytes, and texts that come with the game.</summary>
public static partial class GameUtils
{
    const int CopyBuffer = 1024;

    /// <summary>A raw deflate stream, followed by one byte of 0.</summary>
    public static byte[] CompressToArray(byte[] data)
    {
        if (data.Length == 0) return [3, 0, 0]; // The library writes nothing at all for nothing; this is an empty last block.

        using var packed = new MemoryStream();
        using (var deflate = new DeflateStream(packed, CompressionMode.Compress, leaveOpen: true))
            CopyToDst(new MemoryStream(data), deflate, CopyBuffer);
        packed.WriteByte(0);
        return packed.ToArray();
    }

    public static byte[] DecompressToArray(byte[] data)
    {
        using var inflate = new DeflateStream(new MemoryStream(data), CompressionMode.Decompress);
        using var unpacked = new MemoryStream();
        CopyToDst(inflate, unpacked, CopyBuffer);
        return unpacked.ToArray();
    }

    public static void CopyToDst(Stream source, Stream destination, int bufferLength) => source.CopyTo(destination, bufferLength);

    // These take the path below the content folder, with its extension.

    public static bool IsFileExistInStreamingAssetsPath(string filePath) => World.Current.Get<ContentFiles>().Exists(filePath);

    /// <summary>Empty when there is no such file.</summary>
    public static string ReadFileFromStreamingAssetsPath(string filePath) => World.Current.Get<ContentFiles>().ReadText(filePath) ?? "";
}
