namespace QMatch3;

/// <summary>An object that <see cref="QErasePool"/> keeps for its next use.</summary>
public interface IEraseReusableItem
{
    /// <summary>Makes the object as good as new. Runs when it is handed out, not when it comes back.</summary>
    void Reuse();
}
