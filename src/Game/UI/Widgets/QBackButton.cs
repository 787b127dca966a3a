namespace FernWick.Game;

/// <summary>Marks the button that the back key clicks.</summary>
public sealed class QBackButton : Component
{
    public bool onlyWhenVisible;

    public bool IsValid() => !onlyWhenVisible || Node.IsActive;
}
