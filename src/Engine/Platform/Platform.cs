using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Reflection;

namespace FernWick.Engine;

/// <summary>
/// What the game can ask of the machine and its user. The window keeps the screen's values up to date and obeys the wish to quit.
/// </summary>
public sealed class Platform
{
    volatile bool _isQuitting;

    /// <summary>The machine's memory has run low.</summary>
    public event Action? LowMemory;

    /// <summary>Opens an address; null in a game without a window.</summary>
    public Action<Uri>? Browser { get; init; }

    /// <summary>The user's own pictures. Null where the program must stay out of them, as in tests and scripts.</summary>
    public string? PicturesFolder { get; init; }

    /// <summary>The user's language, in two letters like "en".</summary>
    public string Language { get; init; } = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;

    /// <summary>The code of the language that this run is to have, whatever the player has chosen; null for none.</summary>
    public string? LanguageOfRun { get; init; }

    /// <summary>The user's region, in two letters like "US"; empty when the system tells none.</summary>
    public string Region { get; init; } = CultureInfo.CurrentCulture is { IsNeutralCulture: false, Name.Length: > 0 } culture
        ? new RegionInfo(culture.Name).TwoLetterISORegionName
        : "";

    /// <summary>The region's English name, like "United States"; empty when the system tells none.</summary>
    public string RegionName
    {
        get
        {
            try { return new RegionInfo(Region).EnglishName; }
            catch (ArgumentException) { return ""; }
        }
    }

    /// <summary>The version of the running program.</summary>
    public string Version { get; init; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion.Split('+')[0] ?? "";

    /// <summary>The window's inside in pixels.</summary>
    public Vector2 ScreenSize { get; set; } = new(1920, 1080);

    /// <summary>The probe that tells whether there is a network; tests replace it.</summary>
    public Func<bool> Network { get; init; } = NetworkInterface.GetIsNetworkAvailable;

    /// <summary>Whether the machine has a network at all; no promise that a server answers.</summary>
    public bool IsOnline => Network();

    /// <summary>The developers' panels are wanted.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>True when the program previews a template instead of being played.</summary>
    public bool IsEditor { get; init; }

    /// <summary>True once somebody asked for the end of the program; it ends after the frame.</summary>
    public bool IsQuitting => _isQuitting;

    /// <summary>Any thread may call it.</summary>
    public void Quit() => _isQuitting = true;

    public void ReportLowMemory() => LowMemory?.Invoke();

    /// <summary>Opens a web page in the user's browser. Anything but an absolute http or https address is refused.</summary>
    public bool Open(string address)
    {
        if (!WebAddress.TryParse(address, out Uri? page))
        {
            Log.Warning($"Not opened, as it is no web address: {address}");
            return false;
        }
        Browser?.Invoke(page);
        return Browser is not null;
    }

    /// <summary>Shows a folder that the program itself has written to, in the system's file manager.</summary>
    public void ShowFolder(string folder)
    {
        if (PicturesFolder is not null && Directory.Exists(folder)) Browser?.Invoke(new Uri(Path.GetFullPath(folder)));
    }

    /// <summary>The system's own browser, or its file manager for a folder, which Windows finds by no escaped address.</summary>
    public static void OpenInBrowser(Uri page)
    {
        string target = page.IsFile ? page.LocalPath : page.AbsoluteUri;
        try { Process.Start(new ProcessStartInfo(target) { UseShellExecute = true })?.Dispose(); }
        catch (Exception e) { Log.Warning($"No browser opens: {e.Message}"); }
    }
}
