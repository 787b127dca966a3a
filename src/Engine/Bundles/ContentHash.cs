using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace FernWick.Engine;

/// <summary>Tells one build of a file from all others: the first 128 bits of its SHA-256. All zero stands for none.</summary>
public readonly record struct ContentHash(UInt128 Bits)
{
    public bool IsValid => Bits != UInt128.Zero;

    /// <summary>Of 32 hexadecimal digits; any other text gives an invalid hash.</summary>
    public static ContentHash Parse(string? text) =>
        text?.Length == 32 && UInt128.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out UInt128 bits)
            ? new(bits)
            : default;

    public static ContentHash OfFile(string file)
    {
        using FileStream bytes = File.OpenRead(file);
        return new(BinaryPrimitives.ReadUInt128BigEndian(SHA256.HashData(bytes)));
    }

    public override string ToString() => Bits.ToString("x32", CultureInfo.InvariantCulture);
}
