using System.Text;

namespace FernWick.Game;

/// <summary>
/// Reads texts that are stored as numbers: up to four characters each, mixed with a key that the number before it gives. This is
/// obfuscation, not encryption.
/// </summary>
public static class QCustomDecrypt
{
    const double KeyScale = 1e9;

    public static string CustomDecrypt(int[] data)
    {
        var text = new StringBuilder();
        for (int i = 1; i < data.Length && data[i] != 0; i++)
            for (int letters = data[i] ^ KeyAfter(data[i - 1]); letters > 0; letters /= 256)
                text.Append((char)(letters & 255));
        return text.ToString();
    }

    internal static int KeyAfter(int number) => (int)(Math.Abs(ExactSine.Of(number)) * KeyScale);
}
