namespace FernWick.Game;

/// <summary>Where icons of a resource fly to. It answers each arrival with a small burst.</summary>
public class QUserResourceTarget : QComponentBase
{
    Node? _addEffect;
    Tween? _swell;
    int _hitCount;

    /// <summary>The point they fly to; the component's own object when there is none.</summary>
    public Node? flyTarget;
    public bool isTarget = true;

    public bool CanBeSeen => IsActive && Node.GetAbove<QGameDialogBase>() is not { IsCovered: true };

    /// <summary>Whether icons of that kind fly here.</summary>
    public virtual bool Takes(QUserData.ItemType type) => false;

    public virtual Node GetFlyTarget() => flyTarget ?? Node;

    public virtual void PlayAddEffect(Vector2 position)
    {
        if (!IsAlive) return;
        _addEffect ??= Templates.Make("Main/FX/Fx_ADD", Node);
        _addEffect.WorldPosition = position;
        _addEffect.SetActive(false);
        _addEffect.SetActive(true);
        Swell();
        int hit = ++_hitCount;
        Delay(1, () => { if (hit == _hitCount) _addEffect.SetActive(false); });
    }

    /// <summary>Makes the target's icon pulse when something has arrived.</summary>
    void Swell()
    {
        if (flyTarget is not { } icon) return;
        _swell?.Kill(complete: true);
        Vector2 size = icon.Scale;
        _swell = new Sequence(this).Append(icon.ScaleTo(size * 1.25f, 0.08f)).Append(icon.ScaleTo(size, 0.25f, Ease.OutBack));
    }
}
