using QJson;

namespace FernWick.Game;

/// <summary>The inbox, with a page for news and one for friends. It shows the mails that were there when it opened.</summary>
public sealed class QMainInboxDialog : QGameDialogBase
{
    public QMainMailPage systemPage = null!, friendPage = null!;
    public Toggle systemTab = null!, friendTab = null!;

    public void Init(IReadOnlyList<Mail> mails)
    {
        ILookup<bool, Mail> byOrigin = mails.OrderByDescending(mail => mail.createdTime).ToLookup(mail => mail.IsFromSystem);
        systemPage.Init(byOrigin[true], systemTab.Node);
        friendPage.Init(byOrigin[false], friendTab.Node);
        (byOrigin[true].Any() || !byOrigin[false].Any() ? systemTab : friendTab).Value = true;
    }

    public override void ShowSample() => Init(SampleMails.Create());

    void OnSystem(bool isSelected) => systemPage.SetSelected(isSelected);
    void OnFriends(bool isSelected) => friendPage.SetSelected(isSelected);
}
