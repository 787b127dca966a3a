namespace FernWick.Engine;

/// <summary>
/// Lets its node fade as one picture, with all below it. Otherwise each graphic gets the node's opacity by itself: those beneath show
/// through those above, and where many overlap, the fade is nearly over when it has barely begun elsewhere.
/// </summary>
public sealed class FadeGroup : Component
{
    /// <summary>The node without its opacity, over the whole view; set by a canvas that has drawn it apart, until it is shown.</summary>
    internal Picture? Picture { get; set; }

    internal bool IsTranslucent => Node.Alpha is > 0 and < 1 && !Node.IsSuspended;

    protected internal override void OnEnabled() => World.TreeChanged();
    protected internal override void OnDisabled() => World.TreeChanged();
}
