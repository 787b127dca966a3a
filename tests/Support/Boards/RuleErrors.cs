namespace FernWick.Support;

/// <summary>Until it is disposed of, the errors of the rules on this thread are collected instead of thrown.</summary>
public sealed class RuleErrors : IDisposable
{
    public RuleErrors() => RuleLog.OnError = All.Add;

    public List<string> All { get; } = [];

    public void Dispose() => RuleLog.OnError = null;
}
