namespace QMatch3;

/// <summary>Starts and ends the animations that the rules hand over. While any is queued or running, the board takes no input.</summary>
public sealed class QAnimationPlayer : Component, IAnimationQueue
{
    struct AnimInfo
    {
        public float startTime;                     // when it was queued
        public bool isRunning;
    }

    float elpasedTime;
    readonly List<IEraseAnim> anims = [];
    readonly List<AnimInfo> animInfos = [];
    readonly List<int> _over = [];
    Action? onFinish;

    /// <summary>True also while all animations still wait for their start.</summary>
    public bool isRunning => anims.Count > 0;

    public QAnimationPlayer AddAnim(IEraseAnim? anim)
    {
        if (anim is null) return this;
        anims.Add(anim);
        animInfos.Add(new AnimInfo { startTime = elpasedTime });
        return this;
    }

    void IAnimationQueue.AddAnim(IEraseAnim anim) => AddAnim(anim);

    public QAnimationPlayer AddAnim(IEraseAnim?[] anims)
    {
        foreach (IEraseAnim? anim in anims) AddAnim(anim);
        return this;
    }

    /// <summary>Calls back when all are over: at once when there are none.</summary>
    public QAnimationPlayer OnFinish(Action? callback)
    {
        onFinish = callback;
        if (!isRunning) DoFinish();
        return this;
    }

    public void DoFinish()
    {
        (Action? callback, onFinish) = (onFinish, null);
        callback?.Invoke();
    }

    public override void Update(float dt)
    {
        elpasedTime += dt;
        if (anims.Count > 0) UpdateAnims();
    }

    void UpdateAnims()
    {
        for (int i = 0, count = anims.Count; i < count; i++)
        {
            AnimInfo info = animInfos[i];
            float start = info.startTime + anims[i].delayTime;
            if (info.isRunning)
            {
                if (elpasedTime >= start + anims[i].animTime) _over.Add(i);
            }
            else if (start <= elpasedTime)
            {
                animInfos[i] = info with { isRunning = true };
                anims[i].Play();
            }
        }
        for (int i = _over.Count - 1; i >= 0; i--)
        {
            anims[_over[i]].OnEnd();
            anims.RemoveAt(_over[i]);
            animInfos.RemoveAt(_over[i]);
        }
        _over.Clear();
        if (anims.Count == 0) DoFinish();
    }
}
