namespace FernWick.Engine;

public enum TextAlign { Left, Center, Right }

public enum TextPlace { Top, Middle, Bottom }
