namespace FernWick.Game;

/// <summary>The base of every dialog.</summary>
public partial class QGameDialogBase : QComponentBase;
