namespace FernWick.Game;

/// <summary>The button over a piece of furniture that can be bought or chosen.</summary>
public sealed class RoomButton : QComponentBase
{
    public Image icon = null!;
    public Label title = null!;
    public Node redPoint = null!;

    /// <summary>The sign that the place can be bought.</summary>
    public Node plus = null!;

    /// <summary>The area that a lesson highlights round the button.</summary>
    public Node halo = null!;
}
