namespace FernWick.Support;

/// <summary>Collects the errors and exceptions that one game logs.</summary>
public sealed class LoggedErrors : IDisposable
{
    readonly GameLog _log;
    readonly Lock _lock = new();
    readonly List<string> _allowed = [], _expected = [], _unexpected = [];

    public LoggedErrors() => _log = new GameLog(OnLogged);

    /// <summary>The expected errors that have come.</summary>
    public IReadOnlyList<string> Expected
    {
        get { lock (_lock) return [.. _expected]; }
    }

    /// <summary>From now on, this thread works for this game.</summary>
    public void Enter() => _log.Enter();

    public void Expect(string part)
    {
        lock (_lock) _allowed.Add(part);
    }

    /// <summary>Throws with all errors that nobody expected, each of them once.</summary>
    public void ThrowIfAny()
    {
        lock (_lock)
        {
            if (_unexpected.Count == 0) return;
            string errors = string.Join("\n", _unexpected.Distinct());
            _unexpected.Clear();
            throw new GameFailedException($"The game has logged errors:\n{errors}");
        }
    }

    public void Dispose() => _log.Dispose();

    void OnLogged(string text, string stack, LogKind kind)
    {
        if (kind is not (LogKind.Error or LogKind.Exception)) return;
        lock (_lock)
        {
            if (_allowed.Exists(part => text.Contains(part, StringComparison.Ordinal))) _expected.Add(text);
            else _unexpected.Add(kind == LogKind.Exception ? stack : $"{text}\n{GameFrames(stack)}");
        }
    }

    static string GameFrames(string stack) =>
        string.Join('\n', stack.Split('\n').Where(frame => frame.Contains(":line ", StringComparison.Ordinal)).Take(6));
}
