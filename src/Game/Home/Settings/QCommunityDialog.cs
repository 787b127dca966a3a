namespace DebugEvents.community;

public enum ECommunityType { Facebook, Twitter, Instagra }

/// <summary>Leads to the pages of the game in social networks, as far as there are any.</summary>
public sealed class QCommunityDialog : QGameDialogBase
{
    static readonly string[] Texts = ["TID_UI_COMMUNITY_FB_DESC", "TID_UI_COMMUNITY_TWITTER_DESC", "TID_UI_COMMUNITY_INS_DESC"];

    public sealed class QCommunityItem
    {
        public Node root = null!;
        public Label textDesc = null!;
    }

    public QCommunityItem[] items = null!;
    public Label textTitle = null!;

    /// <summary>In the order of <see cref="ECommunityType"/>.</summary>
    static string[] PagesOf(GameSettings settings) => [settings.FacebookPage, settings.TwitterPage, settings.InstagramPage];

    public static bool HasPages(GameSettings settings) => Array.Exists(PagesOf(settings), page => page.Length > 0);

    protected override void OnStarted()
    {
        QLocalizeLabel.SetText(textTitle, "TID_UI_COMMUNITY");
        if (items.Length != Texts.Length)
        {
            Log.Error("QCommunityItem count is error");
            return;
        }
        string[] pages = PagesOf(World.Get<GameSettings>());
        for (int i = 0; i < items.Length; i++)
        {
            items[i].root.SetActive(pages[i].Length > 0);
            QLocalizeLabel.SetText(items[i].textDesc, Texts[i]);
        }
    }

    void onClickGo(ECommunityType type)
    {
        Log.Info($"onClickGo {type}");
        dialogManager.GuardLastClick();
        World.Get<Platform>().Open(PagesOf(World.Get<GameSettings>())[(int)type]);
    }
}
