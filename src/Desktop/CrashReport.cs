using FernWick.Engine;

namespace FernWick.Desktop;

/// <summary>Logs an exception that nobody has caught, on whichever thread, tells the player, and ends the program.</summary>
sealed class CrashReport : IDisposable
{
    readonly string _logFile;
    readonly Action<string> _tell;

    public CrashReport(string logFile, Action<string> tell)
    {
        _logFile = logFile;
        _tell = tell;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandled;
        TaskScheduler.UnobservedTaskException += OnUnobserved;
    }

    /// <summary>The game doesn't save once more: the record's file is consistent, while its state in memory may not be.</summary>
    void OnUnhandled(object sender, UnhandledExceptionEventArgs args)
    {
        if (args.ExceptionObject is Exception fault) Log.Exception(fault);
        _tell(StartTexts.Crashed(_logFile));
        Environment.Exit(Launch.Failed);
    }

    static void OnUnobserved(object? sender, UnobservedTaskExceptionEventArgs args) =>
        Log.Warning($"A background task has failed: {args.Exception}");

    public void Dispose()
    {
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandled;
        TaskScheduler.UnobservedTaskException -= OnUnobserved;
    }
}
