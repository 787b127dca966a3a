namespace FernWick.Game;

/// <summary>A gift on the way of the weekly challenge.</summary>
public sealed class QChallengeChestConfig(int id) : QChestConfig
{
    readonly QTableWeeklyChallengeChest.Entry _chestCfg = QTableManager.Instance.GetWeeklyChallengeChestByID(id)
        ?? throw new KeyNotFoundException($"weekly_challenge_chest has no row {id}.");

    public override int GetAllNeedGem => _chestCfg.ClaimAllGem;
    public override int IdCount => _chestCfg._RewardItemId.Length;
    public override string ClosedPicture => _chestCfg.ChestIcon;
    public override string OpenPicture => ChestPictures.Opened(ClosedPicture);

    public override int GetIdByIndex(int i) => At(_chestCfg._RewardItemId, i);
    public override int GetNumByIndex(int i) => At(_chestCfg._RewardNum, i);
    public override int GetWeightByIndex(int i) => At(_chestCfg._RewardWeight, i);
}
