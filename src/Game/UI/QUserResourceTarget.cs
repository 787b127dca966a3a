namespace FernWick.Game;

/// <summary>Where icons of a resource fly to. It answers each arrival with a small burst.</summary>
public class QUserResourceTarget : QComponentBase
{
    Node? _addEffect;
    int _hitCount;

    /// <summary>The point they fly to; the component's own object when there is none.</summary>
    public Node? flyTarget;
    public bool isTarget = true;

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
        int hit = ++_hitCount;
        Delay(1, () => { if (hit == _hitCount) _addEffect.SetActive(false); });
    }
}
