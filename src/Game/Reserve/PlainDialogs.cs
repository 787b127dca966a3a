namespace FernWick.Game;

/// <summary>A privacy notice: all of it is its template.</summary>
public sealed class QMainPrivacyDialog : QGameDialogBase;

/// <summary>A main screen that needs no code.</summary>
public sealed class QGameMainDialog : QGameDialogBase;
