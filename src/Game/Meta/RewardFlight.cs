namespace FernWick.Game;

/// <summary>Lets rewards that were granted in a dialog fly to their counters when it has gone, one after the other.</summary>
static class RewardFlight
{
    public const float SecondsApart = 0.15f;

    /// <summary>Grants nothing. At its end gems that were held back join the balance, and the counter follows the record again.</summary>
    public static void Start(int itemId, float delay, int index, string source) => QGameRuntime.Instance.Delay(delay, () =>
    {
        Vector2 start = World.Current.Root.Size / 2 + QUserDataUtils.GetAddItemPosOffset(index);
        QEventManager.Instance.Send(GameEvents.UserAddItemWithAnim.Create(itemId, 0, source, start));
    });

    /// <summary>Adds to a map of item id and count.</summary>
    public static void AddCount(this Dictionary<int, int> rewards, int itemId, int count) =>
        rewards[itemId] = rewards.GetValueOrDefault(itemId) + count;
}
