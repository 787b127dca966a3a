namespace QMatch3;

/// <summary>Lets a picture fill the screen, whatever the window's shape.</summary>
public sealed class QEraseMapUIBackground : Component
{
    Vector2 _screen;

    public override void Update(float dt)
    {
        if (World.Root.Size == _screen || Get<Image>()?.Picture is not { } picture) return;
        _screen = World.Root.Size;
        Node.Size = picture.Size * MathF.Max(_screen.X / picture.Size.X, _screen.Y / picture.Size.Y);
    }
}
