namespace FernWick.Game;

/// <summary>
/// The game's text field. A listener may shorten the text while the player types: the engine's field moves its caret along, so there is
/// no position out of range to guard against.
/// </summary>
public sealed class QInputField : TextInput;
