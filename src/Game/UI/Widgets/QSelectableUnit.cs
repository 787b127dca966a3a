namespace FernWick.Game;

/// <summary>Makes its object clickable without the looks and the sound of a button.</summary>
public sealed class QSelectableUnit : Component, IClickTarget
{
    /// <summary>The object's own action; a template can name it.</summary>
    public Action? onClick;

    /// <summary>For an observer such as the tutorial. Runs after <see cref="onClick"/>.</summary>
    public Action? clickCallback;

    void IClickTarget.OnClicked(Pointer pointer)
    {
        onClick?.Invoke();
        clickCallback?.Invoke();
    }
}
