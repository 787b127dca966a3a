namespace FernWick.Game;

/// <summary>Occasions to share a picture, and how it is put together.</summary>
[Table("share")]
public sealed partial class QTableShare
{
    public sealed partial class Entry
    {
        public readonly string Id;
        public readonly string Name, Type;
        public readonly int UnlockLevel, Order, Param;
        public readonly string Title, Desc;
        public readonly string Image;

        // Centre in pixels from the upper left corner of the picture; without a ratio nothing is drawn.
        public readonly float LogoSizeRatio;
        public readonly int LogoX, LogoY;
        public readonly string FrRes;
        public readonly float FrResSizeRatio;
        public readonly int FrResX, FrResY;
    }
}
