using System.Diagnostics;

namespace FernWick.Engine;

public enum LogKind { Info, Warning, Error, Exception }

/// <summary>The log of the whole program. Whoever wants to see the lines subscribes to <see cref="Written"/>.</summary>
public static class Log
{
    /// <summary>Text, stack (empty where there is none) and kind of each line. May be raised on any thread.</summary>
    public static event Action<string, string, LogKind>? Written;

    public static void Info(string text) => Write(text, "", LogKind.Info);
    public static void Warning(string text) => Write(text, "", LogKind.Warning);
    public static void Error(string text) =>
        Write(text, new StackTrace(skipFrames: 1, fNeedFileInfo: true).ToString().TrimEnd(), LogKind.Error);
    public static void Exception(Exception e) => Write($"{e.GetType().Name}: {e.Message}", e.ToString(), LogKind.Exception);

    static void Write(string text, string stack, LogKind kind) => Written?.Invoke(text, stack, kind);
}
