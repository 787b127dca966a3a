namespace QMatch3;

/// <summary>Whatever shows a piece on the screen. The rules only carry the link; a board without views has none.</summary>
public interface IEraseElementView;
