namespace FernWick.Game;

/// <summary>A furniture group as it stands in the room.</summary>
public partial class QFurnitureGroupView : QComponentBase;
