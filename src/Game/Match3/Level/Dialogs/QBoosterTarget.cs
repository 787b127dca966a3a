namespace FernWick.Game;

/// <summary>Where boosters fly to in a level.</summary>
public sealed class QBoosterTarget : QUserResourceTarget;
