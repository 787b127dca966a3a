namespace QMatch3;

/// <summary>One step of a fall: straight, into the board, through air cells, through a wormhole.</summary>
public enum QEraseDropType
{
    NORMAL = 0,
    GENERATE = 1,
    AIR = 2,
    TRANS = 3,
}
