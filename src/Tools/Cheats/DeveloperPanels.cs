using GameEvents;

namespace FernWick.Tools;

/// <summary>Gives a developer's game the cheat panel, and feeds the on-screen log. A player's game has neither.</summary>
public sealed class DeveloperPanels : QComponentBase
{
    const int LongestLine = 120;

    /// <summary>Call it before the game begins, so that the log has the start.</summary>
    public static void Begin(World world)
    {
        if (world.Get<Platform>().IsDeveloper) new Node(nameof(DeveloperPanels), world.Kept).Add<DeveloperPanels>();
    }

    protected override void OnCreated()
    {
        Listen<LoadingFinish>(_ => QCommonDebugDialog.Load());
        Log.Written += OnLogWritten;
    }

    protected override void OnDestroyed() => Log.Written -= OnLogWritten;

    /// <summary>The log is written on any thread, and by all games of the process.</summary>
    void OnLogWritten(string text, string stack, LogKind kind)
    {
        if (World.IsRunning && World.Current != World) return;
        World.Post(() =>
        {
            // Line by line, so that a table in one entry can be read and the label still has a limit.
            foreach (string line in text.ReplaceLineEndings("\n").Split('\n', StringSplitOptions.RemoveEmptyEntries))
                QDebugLogger.Instance.HandleLog(line.Length > LongestLine ? line[..LongestLine] + "…" : line, stack, kind);
            World.Find<QCommonDebugDialog>()?.HandleException(text, stack, kind);
        });
    }
}
