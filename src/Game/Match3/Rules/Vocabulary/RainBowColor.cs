namespace QMatch3;

/// <summary>The colours of a rainbow cake. None is a bit of its own: what is left when all colours are gone.</summary>
[Flags]
public enum RainBowColor
{
    None = 1,
    Blue = 2,
    Yellow = 4,
    White = 8,
    Green = 16,
    Red = 32,
    Purple = 64,
}
