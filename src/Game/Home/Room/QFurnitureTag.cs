namespace FernWick.Game;

/// <summary>Marks the picture of a piece of furniture, and tells its <see cref="QFurnitureGroupView"/> where it takes clicks.</summary>
public sealed class QFurnitureTag : Component
{
    /// <summary>Only where the picture is solid, so that what shows between a table's legs can be clicked too.</summary>
    public bool pixelClick = true;
}
