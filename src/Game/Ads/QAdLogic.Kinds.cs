namespace FernWick.Game;

public partial class QAdLogic : QLogicBase
{
    /// <summary>What a rewarded video is watched for.</summary>
    public enum RvType { levelChest, gem, energy, addSteps, addTime, challengeChest }
}
