namespace FernWick.Engine;

/// <summary>What was copied last. The window provides one that is shared with other programs.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
