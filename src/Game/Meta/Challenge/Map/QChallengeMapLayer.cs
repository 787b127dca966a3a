namespace FernWick.Game;

/// <summary>One parallax layer of the map's picture.</summary>
public sealed class QChallengeMapLayer : Component
{
    public int moveOffset;

    /// <summary>1 keeps pace with the path; what lies further away is slower, the foreground faster.</summary>
    public float moveSpeed = 1;
}
