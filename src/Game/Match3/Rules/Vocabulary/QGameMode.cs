namespace QMatch3;

/// <summary>A numbered level, or one of the weekly challenge.</summary>
public enum QGameMode : ushort
{
    NORMAL = 0,
    CHALLENGE = 1,
}
