namespace FernWick.Engine;

/// <summary>Something that a template says and that can't be: where, what, and what would have been right.</summary>
public sealed record TemplateFault(string File, int Line, string Text)
{
    public override string ToString() => $"{File}, line {Line}: {Text}";
}
