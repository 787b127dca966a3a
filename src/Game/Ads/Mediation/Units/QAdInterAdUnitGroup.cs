/*
 * Holds the units that share one key in QAdInterAdUnitManager, in the order they were added. Add
 * puts each unit through RefusalOf, where null means admitted and a text is the reason that gets
 * logged. The manager then visits the units to have them request ads.
 */
namespace KeshSDK.Ad;

/// <summary>The units of one partner that ask for ads, those that bid apart from those that don't.</summary>
public sealed class QAdInterAdUnitGroup(int m_iCapacity, bool m_bIsBidding)
{
    readonly List<QAdInterAdUnit> m_adUnits = [];

    public int Capacity => m_iCapacity;
    public bool IsBidding => m_bIsBidding;

    public bool Add(QAdInterAdUnit unit)
    {
        if (RefusalOf(unit) is { } refusal)
        {
            Log.Error(refusal);
            return false;
        }
        m_adUnits.Add(unit);
        return true;
    }

    string? RefusalOf(QAdInterAdUnit unit)
    {
        if (unit.IsBidding() != IsBidding) return $"Bidding type differ, adunit {unit.GetAdUnitId()} is skipped";
        if (m_adUnits.Contains(unit)) return "QAdInterAdUnitGroup::Add, Can not add duplicate ad unit instance to one group";
        // A unit whose IsInitFloor is false gets the capacity message too, however much room is
        // left.
        if (unit.IsInitFloor() && m_adUnits.Count < Capacity) return null;
        return "QAdInterAdUnitGroup::Add, Can not add more ad unit into this group due to the capacity is full";
    }

    public void VisitAdUnits(Action<QAdInterAdUnit> visitor) => m_adUnits.ForEach(visitor);
    public List<QAdInterAdUnit> ToList() => [.. m_adUnits];
}
