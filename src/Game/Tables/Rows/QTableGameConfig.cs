namespace FernWick.Game;

/// <summary>The balance of the game: one row, with id 1.</summary>
[Table("game_config")]
public sealed partial class QTableGameConfig
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly float TipsStayTime;

        // Ads
        public readonly int ShowAdLevel;                    // the level reached, so 21: from the win of level 20 on; negative: never
        public readonly int ShowBannerLevel;
        public readonly int InterstitialAdsBackstageCd;     // seconds
        public readonly int PurchaseRemoveAds;              // 1: paying players see no interstitials

        // Energy
        public readonly int MaxEnergy;
        public readonly int PerEnergyRecoverCd;             // seconds for each point
        public readonly int RefillEnergyPrice;              // gems
        public readonly int EnterM3Energy, SuccessM3Energy; // taken at the start of a level, given back for a win

        public readonly int M3BuyStepNum, M3BuyTimeNum;     // moves and seconds of a bought continue
        public readonly int VideoAdsRewardCoin;
        public readonly int RemoveAdsGuideCd;               // seconds
        public readonly int VideoAdsReduceNum;
        public readonly float VideoAdsReduceRatio;
        public readonly int ItemRecommendMin, ItemRecommendMax;

        // The end of a level: odds of the specials that moves turn into, coins for specials that are left
        public readonly int M3ResStepLineH, M3ResStepLineV, M3ResStepBomb;
        public readonly int BuyenergyPrice;
        public readonly int M3LineHRewardCoin, M3LineVRewardCoin, M3BombRewardCoin, M3SquareEraseRewardCoin, M3ColorEraseRewardCoin;

        // The plane meter: full at, cells hit, first level
        public readonly int M3MaxEnergy, M3EnergyNum, M3EnergyOpenLevel;

        public readonly int M3LimitCombineMax;              // specials that the bonus may make
        public readonly int ItemRandomNum;                  // this many boosters are placed side by side
        public readonly int EnterLife;                      // energy that a level asks for
        public readonly int LevelChestUnlockLv;
        public readonly int FirstRateLevel;
        public readonly int RateUsCd;                       // seconds
        public readonly int RateRewardCoin;
        public readonly int M3EnergyBombCapacity;
        public readonly int BeginnerPackRecommendLevel;

        // Help after failures: that many colours drop with (ratio + 1) times their weight
        public readonly int M3DropWeightRatio;
        [Column("m3_4_elements_change")] public readonly int M34ElementsChange;
        [Column("m3_5_elements_change")] public readonly int M35ElementsChange;
        [Column("m3_6_elements_change")] public readonly int M36ElementsChange;

        // Coin levels: from this one on, twice and three times the coins are sold for gems
        public readonly int M3CoinLevelMultiplyStart;
        [Slots(2)] public readonly int[] _M3CoinLevelMultiplyRatio, _M3CoinLevelMultiplyGem;
        public readonly int M3CoinLevelCoinValue;

        public readonly int FbGemReward;
        public readonly int HideUiUnlockFurGroup;           // beauty that shows the camera button
        public readonly int FbLoginGuide;                   // level
        public readonly int FriendEverydayEnergyLimit;
        public readonly int InitCoin, InitGem;
        public readonly int ShareResourceVersion;
        [Column("share_win_constant_cd ")] public readonly int ShareWinConstantCd; // seconds; the blank belongs to the key
        public readonly int RecommendUpdateGuide;
        public readonly int InterstitialAdsChangeRoomCd;    // seconds
        public readonly int AbtestVersion;

        // The weekly challenge: gems to play a level again, first level, moves, gems to start over,
        // seconds, moves and gems of a recovery, last stage with free recovery
        public readonly int WeeklyChRestartGem, WeeklyChPlayStartLevel, WeeklyChStartMoves, WeeklyChPlayRestartGem;
        public readonly int WeeklyChMovesRcvCd, WeeklyChMovesRcvNum, WeeklyChMovesRcvGem, WeeklyChStageClearNum;

        public readonly int MailFurnitureExchangeCoin;      // for furniture that is owned already
        public readonly int M3DifficultyOpenLevel;
        public readonly int WeeklyChResetIsOpen;
        public readonly int RepayPackCd, UnpayPackCd;       // seconds
    }
}
