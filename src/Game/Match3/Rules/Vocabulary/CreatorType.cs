namespace QMatch3;

/// <summary>The kind of a refill creator.</summary>
public enum CreatorType
{
    Default = 0,
    Special = 1,
}
