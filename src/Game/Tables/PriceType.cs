namespace FernWick.Game;

/// <summary>What a place for furniture, or a style of it, is paid with: the values of the price_type and show_price_type columns.</summary>
public static class PriceType
{
    public const int Coins = 0, Gems = 1, OnlyGiven = 2, Tickets = 3;
}
