using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>
/// Lets Ctrl-C, logging out and shutting down end the game as closing its window does, with its last write. Dispose of it when the
/// world has quit.
/// </summary>
public sealed class QuitSignals : IDisposable
{
    /// <summary>A game that hasn't ended after this time is hanging; the signal then has its default effect.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);
    static readonly PosixSignal[] Signals = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];

    readonly Platform _platform;
    readonly TaskCompletionSource _ended = new();
    readonly PosixSignalRegistration[] _registrations;

    public QuitSignals(Platform platform)
    {
        _platform = platform;
        _registrations = Array.ConvertAll(Signals, signal => PosixSignalRegistration.Create(signal, OnSignal));
    }

    /// <summary>Runs on a thread of its own. It has to wait there: Windows ends the process as soon as the handler returns.</summary>
    void OnSignal(PosixSignalContext context)
    {
        _platform.Quit();
        context.Cancel = _ended.Task.Wait(Patience);
    }

    public void Dispose()
    {
        _ended.TrySetResult();
        foreach (PosixSignalRegistration registration in _registrations) registration.Dispose();
    }
}
