using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>
/// Ignores what the X server refuses, until disposed of. Xlib would end the program without a word to the player, for example where
/// OpenGL has no driver; ignored, it comes back as a fault of SDL's.
/// </summary>
sealed class XErrors : IDisposable
{
    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int Handler(nint display, nint error);

    static readonly Handler Ignoring = static (_, _) => 0;

    readonly nint _before;
    readonly bool _isIgnoring;

    public XErrors()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { (_before, _isIgnoring) = (SetHandler(Marshal.GetFunctionPointerForDelegate(Ignoring)), true); }
        catch (DllNotFoundException) { /* The display is no X server. */ }
    }

    public void Dispose()
    {
        if (_isIgnoring) SetHandler(_before);
    }

    [DllImport("libX11.so.6", EntryPoint = "XSetErrorHandler", CallingConvention = CallingConvention.Cdecl)]
    static extern nint SetHandler(nint handler);
}
