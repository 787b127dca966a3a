namespace FernWick.Game;

/// <summary>
/// Suspends a node until all pictures that it shows can be drawn, so that it isn't seen half dressed. A panel waits for the screen
/// <paramref name="below"/> it, too, if that is still to come.
/// </summary>
sealed class PictureWait(Node node, double patienceSeconds = PictureWait.UsualPatience, Node? below = null)
{
    /// <summary>A picture that doesn't come holds up nobody for longer.</summary>
    const double UsualPatience = 1.5;

    readonly double _latest = node.World.Time.RealTotal + patienceSeconds;

    /// <summary>To be asked in each frame until it says yes.</summary>
    public bool IsOver()
    {
        node.Suspended = !(IsReady(node) && (below is null || IsReady(below))) && node.World.Time.RealTotal < _latest;
        return !node.Suspended;
    }

    static bool IsReady(Node part) => part.World.Get<Pictures>().AreReady(part);
}
