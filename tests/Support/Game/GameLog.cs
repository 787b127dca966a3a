namespace FernWick.Support;

/// <summary>Hears what one game logs, on its own thread and on those that it sets to work, while other games run beside it.</summary>
public sealed class GameLog : IDisposable
{
    /// <summary>The game for which a thread works. The tasks and threads that it starts inherit the value.</summary>
    static readonly AsyncLocal<GameLog?> Current = new();

    readonly Action<string, string, LogKind> _heard;

    /// <param name="heard">Gets text, stack and kind of each line, on the thread that logs it.</param>
    public GameLog(Action<string, string, LogKind> heard)
    {
        _heard = heard;
        Log.Written += OnWritten;
        Enter();
    }

    /// <summary>From now on, this thread works for this game.</summary>
    public void Enter() => Current.Value = this;

    public void Dispose() => Log.Written -= OnWritten;

    void OnWritten(string text, string stack, LogKind kind)
    {
        if (Current.Value == this) _heard(text, stack, kind);
    }
}
