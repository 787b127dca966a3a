using System.Runtime.InteropServices;

namespace FernWick.Desktop;

/// <summary>
/// Lets the program print to the console that started it. Windows gives none to a program with a window of its own, but redirected output.
/// </summary>
static class ParentConsole
{
    const int ParentProcess = -1, StandardOutput = -11;
    const uint File = 1, Pipe = 3;

    /// <summary>Works only before the first use of <see cref="Console"/>; without such a console nothing happens.</summary>
    public static void Attach()
    {
        if (GetFileType(GetStdHandle(StandardOutput)) is not (File or Pipe)) AttachConsole(ParentProcess);
    }

    [DllImport("kernel32")]
    static extern nint GetStdHandle(int which);

    [DllImport("kernel32")]
    static extern uint GetFileType(nint handle);

    [DllImport("kernel32")]
    static extern bool AttachConsole(int process);
}
