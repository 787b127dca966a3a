namespace QMatch3;

/// <summary>How a piece takes a message: lets it through, swallows it, or acts on it.</summary>
public enum QEraseMsgHandleType
{
    PASS = 0,
    IGNORE = 1,
    DEAL = 2,
}
