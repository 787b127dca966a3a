namespace FernWick.Game;

public partial class QMainShopDialog : QGameDialogBase
{
    /// <summary>Where the player came from, for the reports: "no_gem", "pop_up" and so on.</summary>
    public string _slot = "";
}
