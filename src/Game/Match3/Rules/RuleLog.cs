namespace FernWick.Game;

/// <summary>
/// What the rules have to say to their developers. Boards run on many threads at once, so each thread names its own
/// listeners; without one an error throws, and other lines are dropped.
/// </summary>
public static class RuleLog
{
    [ThreadStatic] public static Action<string>? OnError;
    [ThreadStatic] public static Action<string>? OnInfo;

    public static void Error(string text) => (OnError ?? throw new InvalidOperationException(text))(text);
    public static void Info(string text) => OnInfo?.Invoke(text);
}
