using System.Security.Cryptography;

namespace FernWick.Engine;

/// <summary>Tells one build of a file from all others: the first 128 bits of its SHA-256. All zero stands for none.</summary>
public readonly record struct ContentHash
{
    const string Zero = "00000000000000000000000000000000";

    // Kept as hex digits: code that uses UInt128 isn't compiled ahead of time, and would need the JIT at each start.
    readonly string? _digits;

    ContentHash(string digits) => _digits = digits == Zero ? null : digits;

    public bool IsValid => _digits is not null;

    /// <summary>Of 32 hexadecimal digits; any other text gives an invalid hash.</summary>
    public static ContentHash Parse(string? text)
    {
        if (text?.Length != Zero.Length) return default;
        foreach (char digit in text)
            if (!char.IsAsciiHexDigit(digit)) return default;
        return new(text.ToLowerInvariant());
    }

    public static ContentHash OfFile(string file)
    {
        using FileStream bytes = File.OpenRead(file);
        return new(Convert.ToHexStringLower(SHA256.HashData(bytes), 0, Zero.Length / 2));
    }

    public override string ToString() => _digits ?? Zero;
}
