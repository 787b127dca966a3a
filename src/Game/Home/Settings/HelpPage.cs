using AngleSharp.Dom;
using AngleSharp.Html.Parser;

namespace FernWick.Game;

/// <summary>Reads a web page as plain text: its headings, paragraphs and list items. Scripts, pictures and links do nothing.</summary>
public static class HelpPage
{
    /// <summary>Each block becomes a label, so their number and length are limited.</summary>
    const int MostBlocks = 200, LongestBlock = 1200;

    const string BlockElements = "h1,h2,h3,h4,p,li";

    /// <summary>What HTML shows as one blank. A no-break space isn't among it.</summary>
    static readonly char[] Blanks = [' ', '\t', '\n', '\f', '\r'];

    public enum Kind { Heading, Paragraph, ListItem }

    public sealed record Block(Kind Kind, string Text);

    public static List<Block> Read(string html)
    {
        using IDocument page = new HtmlParser().ParseDocument(html);
        foreach (IElement unseen in page.QuerySelectorAll("script,style")) unseen.Remove();
        foreach (IElement lineBreak in page.QuerySelectorAll("br")) lineBreak.Replace(page.CreateTextNode(" "));

        // Blocks are taken out of the page from the last to the first, so that an item doesn't repeat the text of a nested list.
        List<Block> blocks = [];
        foreach (IElement element in page.QuerySelectorAll(BlockElements).Reverse())
        {
            string text = string.Join(' ', element.TextContent.Split(Blanks, StringSplitOptions.RemoveEmptyEntries));
            if (text.Length > LongestBlock) text = text[..LongestBlock] + "…";
            if (!string.IsNullOrWhiteSpace(text)) blocks.Add(new(KindOf(element), text));
            element.Remove();
        }
        blocks.Reverse();
        return [.. blocks.Take(MostBlocks)];
    }

    static Kind KindOf(IElement element) => element.LocalName switch
    {
        "li" => Kind.ListItem,
        "p" => element.ParentElement?.LocalName == "li" ? Kind.ListItem : Kind.Paragraph,
        _ => Kind.Heading,
    };
}
