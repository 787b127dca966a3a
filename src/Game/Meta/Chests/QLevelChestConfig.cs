namespace FernWick.Game;

/// <summary>A chest of the chain that opens with the levels.</summary>
public sealed class QLevelChestConfig(int id) : QChestConfig
{
    const int Ranks = 3;

    readonly QTableLevelChest.Entry _chestCfg =
        QTableManager.Instance.GetLevelChestByID(id) ?? throw new KeyNotFoundException($"level_chest has no row {id}.");

    public override int GetAllNeedGem => _chestCfg.GetAllNeedGem;
    public override int IdCount => _chestCfg._ItemId.Length;
    public override string ClosedPicture => PictureOf(id, "closed");
    public override string OpenPicture => PictureOf(id, "open");

    /// <summary>Wooden, blue and royal chests take turns along the chain.</summary>
    /// <param name="state">closed, ready, open or empty</param>
    public static string PictureOf(int id, string state) => $"Icon/chest_{Math.Max(id - 1, 0) % Ranks + 1}_{state}";

    public override int GetIdByIndex(int i) => At(_chestCfg._ItemId, i);
    public override int GetNumByIndex(int i) => At(_chestCfg._ItemNum, i);
    public override int GetWeightByIndex(int i) => At(_chestCfg._ItemWeight, i);
}
