namespace QMatch3;

/// <summary>Plays what the rules pass on. A board without a picture has none.</summary>
public interface IAnimationQueue
{
    void AddAnim(IEraseAnim anim);
}
