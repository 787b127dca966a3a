using System.Diagnostics.CodeAnalysis;

namespace FernWick.Engine;

/// <summary>Which addresses the game follows: absolute ones with http or https. Any other could start a program or read a file.</summary>
public static class WebAddress
{
    public static bool TryParse(string? text, [NotNullWhen(true)] out Uri? address) =>
        Uri.TryCreate(text, UriKind.Absolute, out address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);
}
