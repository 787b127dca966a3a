using SkiaSharp;

namespace FernWick.Game.Tests;

public sealed class ToolTypefaceTests
{
    [Fact] // a machine with a Chinese typeface of its own would hide the gap
    public void The_tools_typeface_has_every_Chinese_letter_of_their_captions()
    {
        string content = GameContent.Files.Root;
        using var typeface = SKTypeface.FromFile(Path.Combine(content, "Built/Fonts/NotoSansSC_500Medium_Tools.ttf"));
        using var font = new SKFont(typeface);
        string[] sources = Directory.GetFiles(Path.Combine(content, "../src/Tools"), "*.cs", SearchOption.AllDirectories);
        string missing = string.Concat(sources.SelectMany(File.ReadAllText).Distinct()
            .Where(letter => letter >= '\u3000' && font.GetGlyph(letter) == 0));
        Assert.True(missing.Length == 0, $"Run art/ui/tool_font.py: the typeface lacks {missing}");
    }
}
