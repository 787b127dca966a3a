namespace QMatch3;

/// <summary>Which goal a piece counts for, and where the pieces of a goal lie.</summary>
public static class QTargetHelper
{
    public static QLvTarget GetTarget(QElementName name) => name switch
    {
        >= QElementName.NORMAL_A and <= QElementName.NORMAL_F => QLvTarget.NORMAL_A + (int)(name - QElementName.NORMAL_A),
        QElementName.BALLOON => QLvTarget.BALLOON,
        QElementName.COIN => QLvTarget.COIN,
        QElementName.SAND_L1 or QElementName.SAND_L2 or QElementName.SAND_L3 => QLvTarget.SAND,
        QElementName.SPREAD_SAND => QLvTarget.SPREAD_SAND,
        QElementName.TIRE => QLvTarget.TIRE,
        QElementName.BULB_1 or QElementName.BULB_2 => QLvTarget.BULB,
        QElementName.DIAMOND => QLvTarget.DIAMOND,
        QElementName.JAM => QLvTarget.JAM,
        QElementName.COLLECTION1 or QElementName.COLLECTION2 or QElementName.COLLECTION3 => QLvTarget.COLLECTION,
        QElementName.BREAD or QElementName.BREAD_MACHINE => QLvTarget.BREAD,
        QElementName.PLANT => QLvTarget.PLANT,
        QElementName.TOWEL => QLvTarget.TOWEL,
        QElementName.STATUE_1 or QElementName.STATUE_2 or QElementName.STATUE_3 => QLvTarget.STATUE,
        QElementName.BUBBLE => QLvTarget.BUBBLE,
        QElementName.JEWELRY_BOX1 or QElementName.JEWELRY_BOX2 => QLvTarget.JEWELRY_BOX,
        _ => QLvTarget.NULL,
    };

    public static QElementLayer GetTargetLayer(QLvTarget target) => target switch
    {
        QLvTarget.SAND or QLvTarget.SPREAD_SAND or QLvTarget.JAM => QElementLayer.SAND,
        QLvTarget.BUBBLE => QElementLayer.BUBBLE,
        >= QLvTarget.NORMAL_A and <= QLvTarget.JEWELRY_BOX => QElementLayer.OBJECT,
        _ => QElementLayer.NULL,
    };
}
