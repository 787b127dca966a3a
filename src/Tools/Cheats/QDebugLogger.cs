namespace FernWick.Tools;

/// <summary>The log on the screen: keeps the latest lines and writes them into a label.</summary>
public sealed class QDebugLogger : Singleton<QDebugLogger>
{
    const int MostLines = 60;

    readonly Queue<string> log = [];
    Label? output;
    bool open;

    /// <summary>Shows the log in that label, or hides it again; tells whether it is shown now.</summary>
    public bool Switch(Label o)
    {
        output = o;
        open = !open;
        o.Node.SetActive(open);
        Print();
        return open;
    }

    public void HandleLog(string logString, string stackTrace, LogKind type)
    {
        log.Enqueue(logString);
        if (log.Count > MostLines) log.Dequeue();
        if (open) Print();
    }

    public void Print() => output?.Text = string.Concat(log.Select(line => line + "\n"));
}
