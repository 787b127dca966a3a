namespace FernWick.Tools;

/// <summary>Marks an object of a scene as the place of a frame counter. It counts nothing: F3 shows the frame time.</summary>
public sealed class QDebugFPS : Component;
