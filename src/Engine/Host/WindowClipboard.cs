using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>The clipboard of the desktop.</summary>
sealed class WindowClipboard : Clipboard
{
    public override string Text
    {
        get
        {
            nint text = Sdl.GetClipboardText();
            try { return Marshal.PtrToStringUTF8(text) ?? ""; }
            finally { Sdl.Free(text); }
        }
        set => Sdl.SetClipboardText(value);
    }
}
