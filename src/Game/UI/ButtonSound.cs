namespace FernWick.Game;

/// <summary>The standard sounds of dialogs and buttons; the value is an id of the audio table.</summary>
public enum ButtonSound { None = -1, Open = 1, Close = 2, Button = 3, Invalid = 5, Switch = 2015 }
