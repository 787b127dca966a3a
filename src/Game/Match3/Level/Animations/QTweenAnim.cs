namespace QMatch3;

/// <summary>A tween that waits until <see cref="QAnimationPlayer"/> starts it.</summary>
public sealed class QTweenAnim : IEraseAnim
{
    readonly Tween _tween;

    public QTweenAnim(Tween tween)
    {
        _tween = tween;
        animTime = tween.Length;
        tween.Pause();
    }

    public float delayTime => 0;
    public float animTime { get; }
    public void Play() => _tween.Play();
    public void OnEnd() { }
}
