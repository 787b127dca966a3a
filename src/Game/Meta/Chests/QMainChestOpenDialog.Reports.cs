using GameEvents;

namespace FernWick.Game;

/// <summary>The analytics report of a chest, sent once when its dialog closes.</summary>
public sealed partial class QMainChestOpenDialog
{
    Dictionary<int, int> _biFreeReward = [], _biTotalReward = [];
    bool _biHasPickFreeCard, _biWatchRV;
    int _biGemCost;

    void BiOpenLevelChest()
    {
        string chestType = _chestType == QChestType.LEVEL ? "level" : "weekly_challenge";
        string openType = !_pickedAll ? "free" : _biWatchRV ? "video" : "gem";
        Send(QGB_SendLevelChestOpenBi.Create(chestType, _chestId, _biHasPickFreeCard, _biGemCost > 0, _biWatchRV, _biGemCost,
            Player.GetGems() + Player.GetGemsDelay(), _biFreeReward, _biTotalReward));
        Send(QGB_SendChestOpenBi.Create(chestType, _chestId, openType, _biGemCost, Player.GetGems(), _pickedRewards));
    }
}
