namespace QMatch3Editor;

/// <summary>The palettes of the objects' tab.</summary>
public enum Editor_Element_Group
{
    Cell, Normal, Booster, EnergyBomb, Collection, Stone, Statue, Bulb, Hanoi, RainBowCake, GiftBox, JamBag, JewelryBox, Other,
}
