namespace FernWick.Game;

/// <summary>What is in a chest of either kind: slots with an item, a count and a weight for the draw.</summary>
public abstract class QChestConfig
{
    /// <summary>The price of the cards that aren't free, however many they are.</summary>
    public abstract int GetAllNeedGem { get; }
    public abstract int IdCount { get; }

    public abstract string ClosedPicture { get; }
    public abstract string OpenPicture { get; }

    public static QChestConfig CreateChestConfig(QChestType type, int id) =>
        type == QChestType.CHALLENGE ? new QChallengeChestConfig(id) : new QLevelChestConfig(id);

    public abstract int GetIdByIndex(int i);
    public abstract int GetNumByIndex(int i);
    public abstract int GetWeightByIndex(int i);

    /// <summary>The slot that a draw between 0 and 1 falls on. Without any weight it is the last.</summary>
    public int SlotOf(float draw)
    {
        float first = GetWeightByIndex(0), last = GetWeightByIndex(2), sum = first + GetWeightByIndex(1) + last;
        return draw < first / sum ? 0 : draw < 1 - last / sum ? 1 : 2;
    }

    protected static int At(int[] slots, int i) => i >= 0 && i < slots.Length ? slots[i] : -1;
}
