namespace FernWick.Game;

/// <summary>The sounds that buttons and dialogs play, by their id in the audio table.</summary>
public enum ButtonSound { None = -1, Open = 1, Close = 2, Button = 3, Invalid = 5, Switch = 2015 }
