namespace FernWick.Support;

/// <summary>Collects the errors and exceptions that one game logs, whatever runs on other threads.</summary>
public sealed class LoggedErrors : IDisposable
{
    readonly Func<bool> _isOwnThread;
    readonly List<string> _allowed = [], _expected = [], _unexpected = [];

    /// <param name="isOwnThread">Whether the game is the one that runs on the calling thread.</param>
    public LoggedErrors(Func<bool> isOwnThread)
    {
        _isOwnThread = isOwnThread;
        Log.Written += OnLogged;
    }

    /// <summary>The expected errors that have come.</summary>
    public IReadOnlyList<string> Expected => _expected;

    public void Expect(string part) => _allowed.Add(part);

    /// <summary>Throws with all errors that nobody expected, each of them once.</summary>
    public void ThrowIfAny()
    {
        if (_unexpected.Count == 0) return;
        string errors = string.Join("\n", _unexpected.Distinct());
        _unexpected.Clear();
        throw new GameFailedException($"The game has logged errors:\n{errors}");
    }

    public void Dispose() => Log.Written -= OnLogged;

    void OnLogged(string text, string stack, LogKind kind)
    {
        if (kind is not (LogKind.Error or LogKind.Exception) || !_isOwnThread()) return;
        if (_allowed.Exists(part => text.Contains(part, StringComparison.Ordinal))) _expected.Add(text);
        else _unexpected.Add(kind == LogKind.Exception ? stack : $"{text}\n{GameFrames(stack)}");
    }

    static string GameFrames(string stack) =>
        string.Join('\n', stack.Split('\n').Where(frame => frame.Contains(":line ", StringComparison.Ordinal)).Skip(1).Take(6));
}
