namespace FernWick.Game;

/// <summary>The labels that tell two records of one player apart.</summary>
readonly record struct RecordSide(Label Level, Label Gem, Label Coin, Label House, Label Room, Label Beauty)
{
    public void Show(QUserData data)
    {
        var home = data.ownedHouses;
        Level.Text = $"{data.GetLevel()}";
        Gem.Text = $"{data.GetGems()}";
        Coin.Text = $"{data.GetCoins()}";
        Beauty.Text = home.newestHouse == null ? "" : $"{home.beautyValue}";
        Name(House, home.newestHouse?.entry?.Title);
        Name(Room, home.newestRoom?.entry?.Title);
    }

    static void Name(Label label, string? textId)
    {
        if (textId == null) label.Text = "";
        else QLocalizeLabel.SetText(label, textId);
    }
}
