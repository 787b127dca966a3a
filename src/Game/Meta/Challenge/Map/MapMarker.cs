namespace FernWick.Game;

/// <summary>Thursday the cat, who sits where the player stands on the map.</summary>
public sealed class MapMarker : QComponentBase
{
    /// <summary>The clip "weekly_marker_hop" crouches first and squashes after the landing.</summary>
    const float CrouchSeconds = 0.15f, FlightSeconds = 0.55f;

    Tween? _flight;

    public void SitOn(QWeeklyNodeBase stop)
    {
        _flight?.Kill();
        Node.LocalPosition = stop.Seat;
    }

    /// <summary>Hops to a stop, timed to land just as that stop opens.</summary>
    public void Hop(QWeeklyNodeBase from, QWeeklyNodeBase to)
    {
        const float TakeOff = QWeeklyNodeBase.ANIM_DELAY + QWeeklyNodeBase.ANIM_ADDON - FlightSeconds;
        SitOn(from);
        Delay(TakeOff - CrouchSeconds, () => PlayAnimation("weekly_marker_hop"));
        _flight = Node.MoveLocalTo(to.Seat, FlightSeconds, Ease.Linear).After(TakeOff);
    }
}
