namespace FernWick.Game;

/// <summary>A number on the map that takes no clicks.</summary>
public sealed class QMapNode : QComponentBase
{
    public Label text = null!;

    public void Init(int levelId) => text.Text = $"{levelId}";
}
