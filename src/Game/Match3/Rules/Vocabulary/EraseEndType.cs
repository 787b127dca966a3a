namespace QMatch3;

/// <summary>How the run of a board ended.</summary>
public enum EraseEndType
{
    BONUS_TIME = 0,
    SUCCESS = 1,
    FAILED = 2,
}
