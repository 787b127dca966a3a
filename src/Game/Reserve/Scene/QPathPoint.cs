namespace FernWick.Game;

/// <summary>Marks a point of a path with a red dot that only developers see.</summary>
public sealed class QPathPoint : Component
{
    const float Radius = 5;

    protected override void OnStarted()
    {
        if (!World.Get<Platform>().IsDeveloper) return;
        var dot = new Node("dot", Node) { SizeDelta = new(2 * Radius), Touchable = false };
        dot.Add<Image>().SetPicture("Particles/dot").Color = new Color(255, 0, 0, 255);
    }
}
