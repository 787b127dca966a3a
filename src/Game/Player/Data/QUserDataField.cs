namespace FernWick.Game;

/// <summary>Marks a field of a record that is saved, under its own name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class QUserDataField : Attribute;
