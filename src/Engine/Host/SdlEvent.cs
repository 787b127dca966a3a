using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>The members of the union SDL_Event that the window reads. The kind tells which of them hold something.</summary>
[StructLayout(LayoutKind.Explicit)]
readonly struct SdlEvent
{
    /// <summary>Where the UTF-8 text of a typing or composing event begins.</summary>
    public const int TextOffset = 12;

    [FieldOffset(0)] public readonly Sdl.Event Kind;

    // SDL_SysWMEvent: where the message lies
    [FieldOffset(8)] public readonly nint Message;

    // SDL_WindowEvent
    [FieldOffset(12)] public readonly byte WindowChange;

    // SDL_KeyboardEvent
    [FieldOffset(16)] public readonly int Scancode;
    [FieldOffset(20)] public readonly int Keycode;

    // SDL_MouseButtonEvent; SDL_MouseMotionEvent has its place there too
    [FieldOffset(16)] public readonly byte Button;
    [FieldOffset(20)] public readonly int X;
    [FieldOffset(24)] public readonly int Y;

    // SDL_MouseWheelEvent
    [FieldOffset(32)] public readonly float PreciseY;
}

/// <summary>A message of Windows, as SDL_SysWMmsg hands it on.</summary>
[StructLayout(LayoutKind.Explicit)]
readonly struct WindowsMessage
{
    const uint EndSession = 0x16;

    [FieldOffset(16)] readonly uint _kind;
    [FieldOffset(24)] readonly nint _parameter;

    public bool EndsSession => _kind == EndSession && _parameter != 0;
}
