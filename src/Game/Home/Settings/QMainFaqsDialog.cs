namespace FernWick.Game;

/// <summary>Answers to frequent questions: the help server's page as text, or without such a server the page in content/Help.</summary>
public sealed class QMainFaqsDialog : QGameDialogBase
{
    const int LargestPageBytes = 128 * 1024;
    const float TimeOutSeconds = 15;

    Request? _request;

    /// <summary>Holds the page; the three rows are copied for its blocks.</summary>
    public ScrollView webView = null!;
    public Node headingRow = null!, paragraphRow = null!, itemRow = null!;
    public Label status = null!;

    static string PageOf(string language) => $"FAQ_{Uri.EscapeDataString(language.ToLowerInvariant())}.html";

    protected override void OnStarted()
    {
        string page = PageOf(QGameSettings.Instance.currentLanguage), server = World.Get<GameSettings>().HelpServer;
        if (server.Length == 0)
        {
            var files = World.Get<ContentFiles>();
            Show(files.ReadText($"Help/{page}") ?? files.ReadText($"Help/{PageOf(QLocalizationManager.DEFAULT_LANG)}"));
            return;
        }
        QLocalizeLabel.SetText(status, "TID_UI_LOADING");
        _request = World.Get<Requests>()
            .Get($"{server.TrimEnd('/')}/home/faq/{page}", OnLoaded, TimeOutSeconds, largestReply: LargestPageBytes);
    }

    protected override void OnDestroyed() => _request?.Cancel();

    void OnLoaded(Request request)
    {
        if (IsAlive) Show(request.IsOk ? request.Text : null);
    }

    void Show(string? html)
    {
        List<HelpPage.Block> blocks = HelpPage.Read(html ?? "");
        status.Node.SetActive(blocks.Count == 0);
        QLocalizeLabel.SetText(status, "TID_CODE_NETWORK_ERROR");
        foreach (HelpPage.Block block in blocks)
        {
            Node row = RowFor(block.Kind).Copy(webView.Content);
            row.SetActive(true);
            row.Find("text")!.Get<Label>()!.Text = block.Text;
        }
    }

    Node RowFor(HelpPage.Kind kind) => kind switch
    {
        HelpPage.Kind.Heading => headingRow,
        HelpPage.Kind.ListItem => itemRow,
        _ => paragraphRow,
    };
}
