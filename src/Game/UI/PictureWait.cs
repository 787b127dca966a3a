namespace FernWick.Game;

/// <summary>Suspends a node until all pictures that it shows can be drawn, so that it isn't seen half dressed.</summary>
sealed class PictureWait(Node node, double patienceSeconds = PictureWait.UsualPatience)
{
    /// <summary>A picture that doesn't come holds up nobody for longer.</summary>
    const double UsualPatience = 1.5;

    readonly double _latest = node.World.Time.RealTotal + patienceSeconds;

    /// <summary>To be asked in each frame until it says yes.</summary>
    public bool IsOver()
    {
        node.Suspended = !node.World.Get<Pictures>().AreReady(node) && node.World.Time.RealTotal < _latest;
        return !node.Suspended;
    }
}
