namespace QMatch3;

/// <summary>Scales a picture once, with all that lies on it, so that it covers the screen.</summary>
public sealed class QEraseMapBackground : Component
{
    protected override void OnStarted()
    {
        if (Get<Image>()?.Picture is not { } picture) return;
        Vector2 needed = World.Root.Size / picture.Size;
        Node.Size = picture.Size;
        Node.Scale = new(MathF.Max(needed.X, needed.Y));
    }
}
