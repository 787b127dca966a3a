using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>Tunes the C library's allocator, from which decoded pictures and a software renderer's textures come.</summary>
static class NativeHeap
{
    const int MmapThreshold = -3, LargeBlockBytes = 256 * 1024;

    /// <summary>By itself glibc learns to keep freed blocks of up to 32 MB: the process would stay as large as it ever was.</summary>
    public static void GiveLargeBlocksBack()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = SetOption(MmapThreshold, LargeBlockBytes); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { /* Another C library. */ }
    }

    [DllImport("libc.so.6", EntryPoint = "mallopt")]
    static extern int SetOption(int option, int value);
}
