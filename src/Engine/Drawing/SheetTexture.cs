using Microsoft.Xna.Framework.Graphics;

namespace FernWick.Engine;

/// <summary>A sheet's GPU texture, loaded or still loading.</summary>
sealed class SheetTexture(Sheet sheet)
{
    public Sheet Sheet { get; } = sheet;

    /// <summary>Null until all of it is uploaded.</summary>
    public Texture2D? Texture;
    public bool IsReady;

    /// <summary>It is waiting for a decoder, being decoded or being uploaded. A texture of another size may be drawn meanwhile.</summary>
    public bool IsLoading;

    /// <summary>When it was last drawn, asked for or found in an image; in the world's real seconds.</summary>
    public double LastUsed;

    /// <summary>It stays while this node lives, also when nothing shows it.</summary>
    public Node? Keeper;
}
