namespace FernWick.Game;

/// <summary>
/// The log of the rules. Boards run on many threads at once, so each thread sets its own listeners; without one an error throws, and other
/// lines are dropped.
/// </summary>
public static class RuleLog
{
    [ThreadStatic] public static Action<string>? OnError;
    [ThreadStatic] public static Action<string>? OnInfo;

    public static void Error(string text) => (OnError ?? throw new InvalidOperationException(text))(text);
    public static void Info(string text) => OnInfo?.Invoke(text);
}
