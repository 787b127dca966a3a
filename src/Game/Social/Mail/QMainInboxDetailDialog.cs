using QJson;

namespace FernWick.Game;

/// <summary>
/// An opened letter with its parcel. Its button collects the mail. When that takes a newer game, it leads there, or only closes the letter
/// if the server names no page.
/// </summary>
public sealed class QMainInboxDetailDialog : QGameDialogBase
{
    const int LongestMessage = 2000, MostShownRewards = 5;

    public Label titleLabel = null!, messageLabel = null!, buttonLabel = null!;
    public Image iconImg = null!;
    public Node itemTemplate = null!, itemRoot = null!, signature = null!;

    QMainMailPage? _page;
    Mail _mail = null!;
    bool _needUpdate;

    public void Init(QMainMailPage? page, Mail mail, bool needUpdate)
    {
        (_page, _mail, _needUpdate) = (page, mail, needUpdate && QGameConfig.ShopUpdateUrl != "");
        MailContent content = mail.content;
        QMainMailItem.ShowTitle(titleLabel, mail);
        QMainMailItem.ShowSender(iconImg, mail);
        string message = PlainText.Shorten(content.message, LongestMessage);
        QMainMailItem.SetLableString(messageLabel, message, content.message_id, content.message_params);

        bool hasRewards = mail.Rewards.Count > 0;
        itemRoot.SetActive(hasRewards);
        signature.SetActive(!hasRewards && mail.IsFromSystem);
        QMainMailItem.ShowRewards(itemTemplate, mail.Rewards.Take(MostShownRewards));
        QLocalizeLabel.SetText(buttonLabel, _needUpdate ? "TID_UI_UPDATE"
            : hasRewards && !needUpdate ? "TID_UI_MAIL_DETAIL_COLLECT" : "TID_UI_MAIL_DETAIL_CONFIRM");
    }

    public override void ShowSample() => Init(null, SampleMails.Create()[0], needUpdate: false);

    void OnCollect()
    {
        if (_needUpdate)
        {
            World.Get<Platform>().Open(QGameConfig.ShopUpdateUrl);
            return;
        }
        CloseDialog();
        _page?.ConsumeMail(_mail);
    }
}
