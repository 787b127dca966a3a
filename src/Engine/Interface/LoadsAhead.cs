namespace FernWick.Engine;

/// <summary>Begins to load a picture when the pointer comes over its node, because the dialog that a click opens will need it.</summary>
public sealed class LoadsAhead : Component, IHoverTarget
{
    public Picture? Picture { get; set; }

    public void OnHovered(bool isOver)
    {
        if (isOver && Picture is not null) World.Get<Pictures>().Prepare(Picture);
    }
}
