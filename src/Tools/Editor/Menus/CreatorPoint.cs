using System.Globalization;
using QMatch3;

namespace QMatch3Editor;

/// <summary>A piece that may fall in, with its weight as it was typed.</summary>
public struct DropCfgItem(string name, QElementName type, string weight)
{
    public string name = name;
    public QElementName type = type;
    public string weight = weight;

    /// <summary>Only a whole number above 0 is written to the page. One beyond 32 bits counts too, so that saving names it.</summary>
    public readonly bool TakesPart => long.TryParse(weight, CultureInfo.InvariantCulture, out long number) && number > 0;
}

/// <summary>One mixture of pieces that generators drop.</summary>
public sealed class CreatorPoint
{
    /// <summary>A page has so many default creators, and after them as many special ones.</summary>
    public const int PerKind = 10;

    public readonly DropCfgItem[] cfg;
    public readonly CreatorType type;
    public readonly string name;

    public CreatorPoint(DropCfgItem[] cfg, CreatorType type)
    {
        (this.cfg, this.type) = (cfg, type);
        name = GetName();
    }

    public string GetName() => type switch
    {
        CreatorType.Default => "生成点",
        CreatorType.Special => "特殊生成点",
        _ => "未知生成点",
    };
}
