using QJson;

namespace FernWick.Game;

/// <summary>What the inbox makes of a mail. Mails come from other players' games too, so everything in them is validated.</summary>
static class MailRules
{
    const int LongestName = 32;

    extension(Mail mail)
    {
        public bool IsFromSystem => mail.content.type == QGameDefine.MailTypeSystem;
        public bool IsEnergyGift => mail.content.type == QGameDefine.MailTypeFriendEnergy;
        public bool HasMessage => mail.content.message != "" || mail.content.message_id != "";
        public string SenderName => PlainText.Line(mail.content.from?.name ?? "", LongestName);

        /// <summary>The attachments that count: none takes anything away, and a friend's gift holds nothing but energy.</summary>
        public List<MailDataReward> Rewards => mail.content.data?.rewards.FindAll(
            reward => reward.itemCount >= 1 && (!mail.IsEnergyGift || reward.itemId == QGameDefine.EnergyItemId)) ?? [];

        /// <summary>What it adds to the energy that friends have given today.</summary>
        public long GiftedEnergy => mail.IsEnergyGift ? mail.Rewards.Sum(reward => (long)reward.itemCount) : 0;

        /// <summary>True when it takes a newer game to collect it.</summary>
        public bool CheckUnknownItem() => mail.Rewards.Exists(reward => QTableManager.Instance.GetItemByID(reward.itemId) is null);
    }
}
