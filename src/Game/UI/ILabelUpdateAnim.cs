namespace FernWick.Game;

/// <summary>How the number on a resource label goes from its old value to the new one.</summary>
public partial interface ILabelUpdateAnim;
