using System.Text.Json.Nodes;
using GameEvents;
using QJson;
using static FernWick.Game.QMenuButtonManager;

namespace FernWick.Game;

/// <summary>Fetches the player's mails, grants what is attached to them, and sends gifts to friends.</summary>
public sealed class QMailLogic : QLogicBase
{
    const string Slot = "mail";

    List<Mail> _mails = [];
    QSocial.UserInfo? _profile;
    bool _isLoading;

    static QUserMailData Marks => Player.userMailData;
    string CacheFile => World.Get<DataFolder>().PathOf(RecordFile.NameFor("mail", QPlatformUtils.Instance.GetUUID()));

    protected override void registerEvents()
    {
        QMenuButtonManager.Instance.SetVisible(MenuButtonId.MAIL, true);
        Listen<LoginFinished>(_ =>
        {
            LoadCacheMail();
            FetchMailFromServer();
        });
        Listen<GameToHome>(_ => FetchWhenOnline());
        Listen<MailShowDialog>(_ =>
        {
            QUIManager.Instance.PushDialog(Dialogs.Main_Inbox_Dialog)?.Init(_mails);
            FetchMailFromServer();
        });
        Listen<MailRead>(sent => Marks.AddReadIds(sent.ids));
        Listen<SocialProps.UserInfo>(told => _profile = told.info);
        Listen<MailSendMultiple>(sent => SendMails(sent.mailContent, sent.to));
        Listen<MailSendEnergy>(sent => Send(MailSendMultiple.Create(CreateEnergyGift(), sent.to)));
        Listen<MailConsumeOne>(sent => ConsumeMails([sent.id]));
        Listen<MailConsume>(sent => ConsumeMails(sent.ids));
        DefineProperty(() => MailCount.Create(_mails.Count));
        Listen<NormalDayRefresh>(_ =>
        {
            Marks.UpdateDate();
            FetchWhenOnline();
        });
    }

    // ---- Receiving

    void LoadCacheMail()
    {
        string text = ReadCache();
        Log.Info($"mail data load local: {text.Length}");
        SetMails((StoredJson.Parse(text)["mails"] as JsonArray ?? []).Select(json =>
        {
            var mail = new Mail();
            mail.ReadJson(json);
            return mail;
        }));
        NotifyProperty<MailCount>();
    }

    string ReadCache()
    {
        try
        {
            return WholeFile.ReadText(CacheFile) ?? "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The stored mails can't be read: {e.GetType().Name}.");
            return "";
        }
    }

    void FetchWhenOnline()
    {
        if (!QGameRuntime.Instance.isOffline) FetchMailFromServer();
    }

    void FetchMailFromServer()
    {
        if (_isLoading) return;
        _isLoading = true;
        QGameNetwork.Instance.LoadMail((isOk, mails) =>
        {
            _isLoading = false;
            if (!isOk) return;
            mails ??= [];
            SetMails(mails);
            MailsChanged();
            // The server hasn't learnt that these mails were collected, and takes no new gift from their senders until it has.
            List<string> collected = [.. mails.Select(mail => mail.id).Where(Marks.IsConsumedId)];
            if (collected.Count > 0) QGameNetwork.Instance.ReadMail(collected, null);
        });
    }

    /// <summary>Drops mails without an id of their own, which couldn't be noted as collected.</summary>
    void SetMails(IEnumerable<Mail> mails) =>
        _mails = [.. mails.Where(mail => mail.id != "" && !Marks.IsConsumedId(mail.id)).DistinctBy(mail => mail.id)];

    void MailsChanged()
    {
        string text = new JsonObject { ["mails"] = new JsonArray([.. _mails.Select(mail => mail.WriteJson())]) }.ToJsonString();
        Log.Info($"mail data save local: {text.Length}");
        WholeFile.WriteText(CacheFile, text);
        NotifyProperty<MailCount>();
        QMenuButtonManager.Instance.SetNotify(MenuButtonId.MAIL, _mails.Exists(mail => !Marks.IsReadId(mail.id)));
    }

    // ---- Collecting

    /// <summary>The rewards and the "collected" marks are written together, before the cache and the server forget the mails.</summary>
    void ConsumeMails(List<string> ids)
    {
        List<Mail> found = [.. ids.Distinct().SelectMany(id => _mails.Where(mail => mail.id == id && !Marks.IsConsumedId(id)))];
        if (found.Count == 0) return;
        _mails.RemoveAll(found.Contains);
        using (Player.ChangeTogether())
        {
            Marks.AddConsumeIds(ids);
            long energy = found.Sum(mail => mail.GiftedEnergy);
            if (energy > 0) Marks.todayReceivedEnergy = int.CreateSaturating(Marks.todayReceivedEnergy + energy);
            foreach (var item in found.SelectMany(mail => mail.Rewards).GroupBy(reward => reward.itemId))
                Grant(item.Key, int.CreateSaturating(item.Sum(reward => (long)reward.itemCount)));
        }
        MailsChanged();
        QGameNetwork.Instance.ReadMail(ids, null);
    }

    void Grant(int itemId, int count)
    {
        if (!QGameTableTools.IsItemFurnitureOrGroup(itemId, Player, out bool owned))
        {
            Send(UserAddItemWithAnim.Create(itemId, count, Slot, World.Root.WorldRect.Center));
            return;
        }
        if (!owned) Send(UserAddItem.Create(itemId, count, Slot));
        if (owned || count > 1)
            Send(UserAddItem.Create(QUserData.ItemType.COIN, QGameRuntime.Instance.GameConfig.MailFurnitureExchangeCoin, Slot));
    }

    // ---- Sending

    static MailContent CreateEnergyGift() => new()
    {
        type = QGameDefine.MailTypeFriendEnergy,
        data = new MailData { rewards = [new MailDataReward { itemId = QGameDefine.EnergyItemId, itemCount = 1 }], extra = null },
    };

    void SendMails(MailContent content, List<string> to)
    {
        content.from = new MailFromData { id = Player.GetUserId(), name = _profile?.name ?? "", img = _profile?.picture ?? "" };
        QGameNetwork.Instance.SendMails(content, to, expired_seconds: 0);
    }
}
