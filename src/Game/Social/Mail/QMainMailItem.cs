using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using QJson;

namespace FernWick.Game;

/// <summary>One envelope of the inbox: the sender on its stamp, title, date, and what is attached.</summary>
public sealed class QMainMailItem : QComponentBase
{
    const int LongestTitle = 80, MostShownRewards = 3;
    const float MoveSeconds = 0.3f;

    /// <summary>Writes an ampersand as itself; the default encoder writes it as \u0026.</summary>
    static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public Node envelope = null!, itemTemplate = null!, parcel = null!;
    public Label titleLabel = null!, dateLabel = null!, buttonLabel = null!;
    public Image iconImg = null!;

    Mail _mail = null!;
    QMainMailPage _page = null!;

    public void Init(Mail mail, QMainMailPage page)
    {
        (_mail, _page) = (mail, page);
        dateLabel.Text = QTimeUtils.TimeStampToLocalTime(mail.createdTime).ToString("d", QLocalizationManager.Instance.CurrentCulture);
        ShowTitle(titleLabel, mail);
        ShowSender(iconImg, mail);
        ShowRewards(itemTemplate, mail.Rewards.Take(MostShownRewards));
        // The last item takes the parcel's place.
        parcel.SetActive(mail.Rewards.Count is > 0 and < MostShownRewards && !mail.IsEnergyGift);
        QLocalizeLabel.SetText(buttonLabel, mail.HasMessage ? "TID_UI_MAIL_OPEN" : "TID_UI_MAIL_DETAIL_COLLECT");
    }

    /// <summary>Closes the gap that a collected mail has left above it.</summary>
    public void MoveUp() => Tween.Value(-Node.Size.Y, 0, MoveSeconds, y => envelope.Position = new(0, y), Ease.OutCubic, envelope);

    void OnButton()
    {
        if (_mail.CheckUnknownItem()) Prompt("TID_CODE_MAIL_UPDATE_NEED");
        if (_mail.HasMessage) _page.Open(_mail);
        else OnCollect();
    }

    void OnCollect() => _page.ConsumeMail(_mail);

    // ---- What an envelope and its letter both show

    internal static void ShowTitle(Label label, Mail mail)
    {
        MailContent content = mail.content;
        if (mail.IsEnergyGift) QLocalizeLabel.SetText(label, "TID_CODE_INBOX_FRIEND_ENERGY_GET", mail.SenderName);
        else SetLableString(label, PlainText.Line(content.title, LongestTitle), content.title_id, content.title_params);
    }

    /// <summary>Shows the text itself or, without one, the text of that id with the values in {"p": […]}.</summary>
    public static void SetLableString(Label label, string str, string strTid, JsonObject? tidParams)
    {
        JsonArray values = tidParams?["p"] as JsonArray ?? [];
        if (str != "" || strTid == "") label.Text = str;
        else QLocalizeLabel.SetText(label, PlainText.Line(strTid, LongestTitle), [.. values.Select(Word)]);

        static string Word(JsonNode? value) => PlainText.Line(value?.ToJsonString(Readable) ?? "", LongestTitle);
    }

    /// <summary>The game's own mails show the cat as their sender, a friend without a picture a heart.</summary>
    internal static void ShowSender(Image face, Mail mail)
    {
        face.SetPicture(mail.IsFromSystem ? "Icons/hero_cat" : "Icons/heart");
        GameUtils.OverrideSpriteByURL(face, face, mail.content.from?.img);
    }

    /// <summary>Shows a copy of the hidden template for each reward. An unknown item keeps the template's picture.</summary>
    internal static void ShowRewards(Node template, IEnumerable<MailDataReward> rewards)
    {
        Node row = template.Parent!;
        foreach (Node old in row.Children.Where(child => child != template).ToList()) old.DestroyNow();
        foreach (MailDataReward reward in rewards)
        {
            Node cell = template.Copy(row);
            cell.SetActive(true);
            cell.FindDeep("Text")!.Get<Label>()!.Text = $"x{reward.itemCount}";
            if (QTableManager.Instance.GetItemByID(reward.itemId) is { } item) cell.FindDeep("Image")!.Get<Image>()!.SetPicture(item.Icon);
        }
    }
}
