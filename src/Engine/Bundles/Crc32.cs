namespace FernWick.Engine;

/// <summary>The checksum of an entry in a zip file. The zip library writes it, but never checks it.</summary>
static class Crc32
{
    static readonly uint[] OfByte = [.. Enumerable.Range(0, 256).Select(value => Divide((uint)value))];

    public static uint Of(ReadOnlySpan<byte> bytes)
    {
        uint sum = uint.MaxValue;
        foreach (byte next in bytes) sum = OfByte[(byte)(sum ^ next)] ^ (sum >> 8);
        return ~sum;
    }

    static uint Divide(uint value)
    {
        for (int bit = 0; bit < 8; bit++) value = (value & 1) == 0 ? value >> 1 : 0xEDB88320 ^ (value >> 1);
        return value;
    }
}
