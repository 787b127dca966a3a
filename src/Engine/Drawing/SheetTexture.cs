using Microsoft.Xna.Framework.Graphics;

namespace FernWick.Engine;

/// <summary>A sheet on the graphics device, or on its way there.</summary>
sealed class SheetTexture(Sheet sheet)
{
    public Sheet Sheet { get; } = sheet;
    public Texture2D? Texture;
    public bool IsReady;

    /// <summary>It stays as long as the window: texts and plain white.</summary>
    public bool IsLasting;

    /// <summary>Its user is done with it: it goes soon after it was last drawn, however much room there is.</summary>
    public bool IsReleased;
    public long LastFrame;
}
