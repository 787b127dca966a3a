namespace FernWick.Game;

/// <summary>The platform while a template is being worked on. It behaves as that of the players does.</summary>
public sealed class QPlatformUtilsEditor : DesktopPlatformUtils;
