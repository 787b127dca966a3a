namespace QMatch3;

/// <summary>Plays what the rules pass on. A headless board has none.</summary>
public interface IAnimationQueue
{
    void AddAnim(IEraseAnim anim);
}
