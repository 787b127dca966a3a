using System.Collections;
using GameEvents;
using Reason = FernWick.Game.QChallengeChangePositionReason;

namespace FernWick.Game;

/// <summary>A stop on the map. It is to come, current or done, and turns from one to the next as the player moves on.</summary>
public abstract class QWeeklyNodeBase : QComponentBase
{
    /// <summary>Seconds until a box's moves fly, until the stop left behind turns, and from then until the next one opens.</summary>
    public const float ANIM_STEP_DELAY = 0.8f, ANIM_DELAY = 0.8f, ANIM_ADDON = 0.8f;

    /// <summary>Where the marker sits, from the middle of the stop.</summary>
    public Vector2 seatOffset;

    public QChallengeNode nodeData { get; private set; }
    public Vector2 Seat => Node.LocalPosition + seatOffset;

    /// <summary>The player's position as it was last shown.</summary>
    protected int _position;
    protected bool _isCurrentNode => _position == nodeData.position;

    Routine? _turning;

    public static bool IsStepForward(Reason reason) => reason is Reason.LEVEL_FINISH or Reason.GIFT_OPEN;

    public virtual void Init(int position, QChallengeNode node)
    {
        nodeData = node;
        UpdatePosition(position, Reason.INIT);
    }

    public virtual void UpdatePosition(int position, Reason reason)
    {
        _position = position;
        _turning?.Stop();
        bool isJustPassed = position == nodeData.position + 1;
        if (IsStepForward(reason) && (isJustPassed || _isCurrentNode))
        {
            ShowLook(position - 1);
            _turning = StartRoutine(isJustPassed ? TurnDone() : TurnCurrent());
        }
        else ShowLook(position);
    }

    protected abstract void ShowLook(int position);

    /// <summary>Called when the player has just left this stop, while it still looks current.</summary>
    protected virtual void OnPassed() { }

    IEnumerator TurnDone()
    {
        OnPassed();
        yield return Wait.Seconds(ANIM_DELAY);
        yield return Wait.Seconds(PlayAnimation("Main_weekly_challenge_node_clear"));
        ShowLook(_position);
    }

    IEnumerator TurnCurrent()
    {
        yield return Wait.Seconds(ANIM_DELAY + ANIM_ADDON);
        ShowLook(_position);
        PlayAnimation("Main_weekly_challenge_node_unlock");
        Send(PlaySound.Create("ui_weekly_go_ahead", 1, null, false));
    }

    protected void OnClicked() => Send(ChallengeOpenNode.Create(nodeData));
}
