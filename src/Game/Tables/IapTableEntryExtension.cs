namespace FernWick.Game;

/// <summary>What a product holds besides gems.</summary>
public static partial class IapTableEntryExtension
{
    /// <summary>Calls back for each of the nine boosters, in a fixed order, also for those of which there are none.</summary>
    public static void ForAllBoosters(this QTableIapStore.Entry row, Action<string, int> callback)
    {
        callback("unlimited_energy", row.UnlimitedEnergy);
        callback("pre_double_bomb", row.PreDoubleBomb);
        callback("pre_line_erase", row.PreLineErase);
        callback("pre_color_erase", row.PreColorErase);
        callback("in_one_erase", row.InOneErase);
        callback("in_line_erase", row.InLineErase);
        callback("in_bomb_set", row.InBombSet);
        callback("in_shuffle", row.InShuffle);
        callback("fill_energy", row.FillEnergy);
    }
}
