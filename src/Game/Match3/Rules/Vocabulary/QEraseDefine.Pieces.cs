namespace QMatch3;

// What boosters bring and special pieces are worth.
public static partial class QEraseDefine
{
    static readonly Dictionary<string, QElementName[]> boosterElements = new()
    {
        [BOOSTER_PRE_DOUBLE_BOMB] = [QElementName.BOMB, QElementName.BOMB],
        [BOOSTER_PRE_LINE_ERASE] = [QElementName.LINE_H, QElementName.LINE_V],
        [BOOSTER_PRE_COLOR_ERASE] = [QElementName.COLOR_ERASE],
        [BOOSTER_AFTER_LINE_H] = [QElementName.LINE_H],
        [BOOSTER_AFTER_LINE_V] = [QElementName.LINE_V],
        [BOOSTER_AFTER_BOMB] = [QElementName.BOMB],
        [BOOSTER_AFTER_COLOR_ERASE] = [QElementName.COLOR_ERASE],
        [BOOSTER_AFTER_SQUARE_ERASE] = [QElementName.SQUARE_ERASE],
    };

    /// <summary>The special pieces that a booster puts on the board; none for an id that puts none.</summary>
    public static IReadOnlyList<QElementName> BoosterToElements(string boosterId)
    {
        if (boosterId == BOOSTER_AFTER_LINE_R)
            boosterId = QEraseRandom.Range(0, 1) == 0 ? BOOSTER_AFTER_LINE_H : BOOSTER_AFTER_LINE_V;
        return boosterElements.GetValueOrDefault(boosterId, []);
    }

    /// <summary>The coins that a special piece pays when it goes off in the bonus at the end of a level.</summary>
    public static int MagicToCoin(QElementName name)
    {
        QTableGameConfig.Entry config = QTableManager.Instance.GetGameConfigByID(1)!;
        return name switch
        {
            QElementName.LINE_H => config.M3LineHRewardCoin,
            QElementName.LINE_V => config.M3LineVRewardCoin,
            QElementName.BOMB => config.M3BombRewardCoin,
            QElementName.COLOR_ERASE => config.M3ColorEraseRewardCoin,
            QElementName.SQUARE_ERASE => config.M3SquareEraseRewardCoin,
            _ => 0,
        };
    }
}
