using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>
/// What the game needs from OpenAL itself, the library below MonoGame's sounds: to go on at another device when headphones are pulled out
/// or the sound server restarts.
/// </summary>
static class OpenAl
{
    const string Library = "openal";
    const int Connected = 0x313, StopsSourcesOfLostDevice = 0x19AB;

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate byte Reopen(nint device, nint name, nint attributes);

    /// <summary>Sounds wait for the next device instead of ending with theirs.</summary>
    public static void HoldSoundsOfLostDevice() => Disable(StopsSourcesOfLostDevice);

    /// <summary>Moves everything that sounds to the system's present device, if the one in use is gone.</summary>
    public static void ReplaceLostDevice()
    {
        nint context = GetContext();
        if (context == 0) return;
        nint device = GetDevice(context);
        GetInteger(device, Connected, 1, out int isConnected);
        if (isConnected != 0) return;
        var reopen = Marshal.GetDelegateForFunctionPointer<Reopen>(GetFunction(device, "alcReopenDeviceSOFT"));
        if (reopen(device, 0, 0) != 0) Log.Info("The sound device was lost; the game goes on with another one.");
    }

    [DllImport(Library, EntryPoint = "alDisable", CallingConvention = CallingConvention.Cdecl)]
    static extern void Disable(int capability);

    [DllImport(Library, EntryPoint = "alcGetCurrentContext", CallingConvention = CallingConvention.Cdecl)]
    static extern nint GetContext();

    [DllImport(Library, EntryPoint = "alcGetContextsDevice", CallingConvention = CallingConvention.Cdecl)]
    static extern nint GetDevice(nint context);

    [DllImport(Library, EntryPoint = "alcGetIntegerv", CallingConvention = CallingConvention.Cdecl)]
    static extern void GetInteger(nint device, int what, int size, out int value);

    [DllImport(Library, EntryPoint = "alcGetProcAddress", CallingConvention = CallingConvention.Cdecl)]
    static extern nint GetFunction(nint device, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);
}
