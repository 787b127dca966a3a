using System.Diagnostics;

namespace FernWick.Engine;

/// <summary>
/// Where the player leaves the window: its place and size, and whether it is maximised or in full screen. The next start puts it there
/// again; the first one takes most of the display.
/// </summary>
sealed class WindowPlace
{
    /// <summary>What rests so long counts: a window that is being maximised passes through sizes that the player hasn't chosen.</summary>
    static readonly TimeSpan Rest = TimeSpan.FromSeconds(0.5);

    readonly Preferences? _preferences;
    readonly bool _isKnown;

    /// <summary>The window when it is neither maximised nor in full screen; its frame begins at X and Y.</summary>
    Sdl.Box _plain;
    Sdl.Box _seen;
    bool _isMaximized;
    long _lastLook;

    /// <summary>Needs the displays, but no window yet.</summary>
    public WindowPlace(Preferences preferences)
    {
        _preferences = preferences;
        _plain = new()
        {
            X = preferences.GetInt("window.x"),
            Y = preferences.GetInt("window.y"),
            Width = preferences.GetInt("window.width"),
            Height = preferences.GetInt("window.height"),
        };
        _isMaximized = preferences.GetInt("window.maximized") == 1;
        List<Sdl.Box> displays = Sdl.GetDisplays();
        bool fits = _plain.Width >= GameWindow.LeastWidth && _plain.Width <= displays.Sum(d => d.Width)
            && _plain.Height >= GameWindow.LeastHeight && _plain.Height <= displays.Sum(d => d.Height);
        if (!fits) (_plain.Width, _plain.Height) = FirstSize(displays);
        _isKnown = fits && preferences.Has("window.x") && displays.Exists(d => HoldsTitle(d, _plain));
    }

    /// <summary>In the middle of the display and of that size, whatever was before; nothing is remembered.</summary>
    public WindowPlace(int width, int height) => (_plain.Width, _plain.Height) = (width, height);

    public int Width => _plain.Width;
    public int Height => _plain.Height;

    static (int Width, int Height) FirstSize(List<Sdl.Box> displays)
    {
        Sdl.Box display = displays.FirstOrDefault();
        int height = Math.Max(Math.Min(display.Height * 17 / 20, display.Width * 17 / 20 * 9 / 16), GameWindow.LeastHeight);
        return (height * 16 / 9, height);
    }

    /// <summary>Whether the player can take hold of the window there. The display that it was on may be gone.</summary>
    static bool HoldsTitle(Sdl.Box display, Sdl.Box window) =>
        window.X > display.X - GameWindow.LeastWidth / 2 && window.X < display.X + display.Width - 100
        && window.Y >= display.Y - 10 && window.Y < display.Y + display.Height - 100;

    /// <summary>Before the window is shown.</summary>
    public void Restore(nint window)
    {
        if (_isKnown) Sdl.SetPosition(window, _plain.X, _plain.Y);
        else
        {
            Sdl.Center(window);
            _plain = Sdl.GetPlace(window);
        }
        if (_isMaximized) Sdl.Maximize(window);
        if (_preferences?.GetInt("window.full") == 1) Sdl.SetFullScreen(window, true);
    }

    /// <summary>Called in each frame, to know the window's own place once it is maximised.</summary>
    public void Follow(nint window)
    {
        if (Stopwatch.GetElapsedTime(_lastLook) < Rest) return;
        _lastLook = Stopwatch.GetTimestamp();
        Sdl.Box before = _seen;
        if (IsPlain(window) && _seen == before) _plain = _seen;
    }

    bool IsPlain(nint window)
    {
        Sdl.WindowState state = Sdl.GetState(window);
        _seen = default;
        if ((state & (Sdl.WindowState.FullScreen | Sdl.WindowState.Minimized)) != 0) return false;
        _isMaximized = state.HasFlag(Sdl.WindowState.Maximized);
        if (_isMaximized) return false;
        _seen = Sdl.GetPlace(window);
        (int left, int top) = Sdl.GetFrame(window);
        (_seen.X, _seen.Y) = (_seen.X - left, _seen.Y - top);
        return true;
    }

    public void SwitchFullScreen(nint window)
    {
        bool leaves = Sdl.GetState(window).HasFlag(Sdl.WindowState.FullScreen);
        if (!leaves && IsPlain(window)) _plain = _seen;
        Sdl.SetFullScreen(window, !leaves);
        if (!leaves || !Sdl.IsX11) return;

        // The other systems bring the window back as it was.
        (int left, int top) = Sdl.GetFrame(window);
        Sdl.SetSize(window, _plain.Width, _plain.Height);
        Sdl.SetPosition(window, _plain.X + left, _plain.Y + top);
        if (_isMaximized) Sdl.Maximize(window);
    }

    public void Save(nint window)
    {
        if (_preferences is null) return;
        if (IsPlain(window)) _plain = _seen;
        _preferences.Set("window.full", Sdl.GetState(window).HasFlag(Sdl.WindowState.FullScreen) ? 1 : 0);
        _preferences.Set("window.maximized", _isMaximized ? 1 : 0);
        _preferences.Set("window.x", _plain.X);
        _preferences.Set("window.y", _plain.Y);
        _preferences.Set("window.width", _plain.Width);
        _preferences.Set("window.height", _plain.Height);
    }
}
