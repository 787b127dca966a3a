namespace FernWick.Engine;

/// <summary>An error in a template: where, what, and what would have been right.</summary>
public sealed record TemplateFault(string File, int Line, string Text)
{
    public override string ToString() => $"{File}, line {Line}: {Text}";
}
