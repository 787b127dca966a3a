namespace FernWick.Game;

/// <summary>A stop on the map of the weekly challenge.</summary>
public struct QChallengeNode
{
    public enum NodeType { NONE, LEVEL, GIFT_BOX, END }

    public int position;
    public NodeType type;

    /// <summary>Of a level its row in the stage table, of a gift box its row in the chest table.</summary>
    public int id;
}
