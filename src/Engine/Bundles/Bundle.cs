using System.Collections.Concurrent;
using System.IO.Compression;
using System.IO.Hashing;

namespace FernWick.Engine;

/// <summary>
/// Content files in one zip archive, under the paths that they have below the content folder, in any letter case. Nothing is ever
/// unpacked to disk. No file stays open between two reads, so any thread may read, and a clip outlives its bundle.
/// </summary>
public sealed class Bundle
{
    const long LargestEntry = 64 << 20, LargestContent = 512 << 20;
    static readonly string[] PictureEndings = [".webp", ".png", ".jpg"];
    static readonly DateTimeOffset FixedDate = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    readonly Func<Stream> _open;
    readonly Dictionary<string, string> _entries = new(StringComparer.OrdinalIgnoreCase);
    readonly ConcurrentDictionary<string, SoundClip> _clips = [];
    readonly ConcurrentDictionary<string, Picture?> _pictures = [];
    bool _checksEntries;

    Bundle(Func<Stream> open)
    {
        _open = open;
        using var archive = new ZipArchive(open());
        long total = 0;
        foreach (ZipArchiveEntry entry in archive.Entries)
        {
            if (!IsInnerPath(entry.FullName)) throw new InvalidDataException("An entry of the archive leaves its folder.");
            if (entry.Length is < 0 or > LargestEntry || (total += entry.Length) > LargestContent)
                throw new InvalidDataException("The archive unpacks to more than is allowed.");
            _entries[entry.FullName] = entry.FullName;
        }
    }

    /// <summary>Reads the archive's directory, and nothing else.</summary>
    /// <exception cref="InvalidDataException">It is no archive, or none that may be used.</exception>
    public static Bundle OfFile(string file) => new(() => File.OpenRead(file));

    /// <summary>
    /// A file that the disk may have damaged since it came. Texts and pictures are compared with their checksums when they are read,
    /// but sounds here: they are read anew when they play, and then it is too late to replace the bundle.
    /// </summary>
    /// <inheritdoc cref="OfFile"/>
    public static Bundle OfDownload(string file)
    {
        Bundle bundle = OfFile(file);
        bundle._checksEntries = true;
        foreach (string sound in bundle._entries.Keys.Where(SoundClips.IsFile)) bundle.ReadBytes(sound);
        return bundle;
    }

    /// <inheritdoc cref="OfFile"/>
    public static Bundle OfBytes(byte[] bytes) => new(() => new MemoryStream(bytes, writable: false));

    /// <summary>
    /// Whether a path from outside stays inside the folder that it is joined to, on every system: guards against path traversal.
    /// </summary>
    public static bool IsInnerPath(string path) =>
        path is [not '/', ..] && !path.Contains("..", StringComparison.Ordinal)
        && !path.AsSpan().ContainsAny('\\', ':') && !path.AsSpan().ContainsAnyInRange('\0', '\u001f');

    /// <summary>Packs files of the content. The same files always give the same bytes, and so the same hash.</summary>
    public static void Write(string file, ContentFiles content, IEnumerable<string> paths)
    {
        using var archive = new ZipArchive(File.Create(file), ZipArchiveMode.Create);
        foreach (string path in paths.Order(StringComparer.Ordinal))
        {
            ZipArchiveEntry entry = archive.CreateEntry(path, CompressionLevel.NoCompression);
            entry.LastWriteTime = FixedDate;
            using Stream source = content.Open(path) ?? throw new FileNotFoundException($"The content has no file '{path}'.");
            using Stream target = entry.Open();
            source.CopyTo(target);
        }
    }

    public bool Exists(string path) => _entries.ContainsKey(path);

    /// <summary>Null when there is no such entry.</summary>
    /// <exception cref="InvalidDataException">The archive is damaged.</exception>
    public byte[]? ReadBytes(string path) => Exists(path) ? Read(path, _checksEntries) : null;

    /// <inheritdoc cref="ReadBytes"/>
    public string? ReadText(string path) => ReadBytes(path) is { } bytes ? new StreamReader(new MemoryStream(bytes)).ReadToEnd() : null;

    /// <inheritdoc cref="SoundClips.Find"/>
    public SoundClip? FindClip(string path)
    {
        string file = SoundClips.FileOf(path);
        return Exists(file) ? _clips.GetOrAdd(path, _ => new SoundClip(path, () => new MemoryStream(Read(file, isChecked: false)))) : null;
    }

    /// <summary>The picture of that path without extension; null when there is none, or its file is no picture.</summary>
    public Picture? FindPicture(string path) => Array.Find(PictureEndings, ending => Exists(path + ending)) is { } found
        ? _pictures.GetOrAdd(path, _ => Pictures.Read(path, Read(path + found, _checksEntries)))
        : null;

    /// <summary>Releases the textures of the bundle's pictures once they are no longer drawn.</summary>
    public void ReleasePictures()
    {
        foreach (Picture? picture in _pictures.Values) Pictures.Release(picture);
    }

    /// <summary>Reads every entry.</summary>
    /// <exception cref="InvalidDataException">One of them isn't what the directory says, or a sound can't be decoded.</exception>
    public void Verify()
    {
        using var archive = new ZipArchive(_open());
        foreach (ZipArchiveEntry entry in archive.Entries)
        {
            byte[] bytes = Read(entry, isChecked: true);
            if (SoundClips.IsFile(entry.FullName) && new SoundClip(entry.FullName, () => new MemoryStream(bytes)).Length == 0)
                throw new InvalidDataException($"The sound '{entry.FullName}' can't be decoded.");
        }
    }

    byte[] Read(string path, bool isChecked)
    {
        using var archive = new ZipArchive(_open());
        return Read(archive.GetEntry(_entries[path]) ?? throw new InvalidDataException("The archive has changed."), isChecked);
    }

    /// <summary>Never takes more memory than the entry declares.</summary>
    static byte[] Read(ZipArchiveEntry entry, bool isChecked)
    {
        using Stream source = entry.Open();
        byte[] bytes = new byte[Math.Min(entry.Length, LargestEntry)];
        bool isWhole = source.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false) == bytes.Length && source.ReadByte() < 0;
        if (isWhole && (!isChecked || Crc32.HashToUInt32(bytes) == entry.Crc32)) return bytes;
        throw new InvalidDataException($"The entry '{entry.FullName}' holds other data than it declares.");
    }
}
