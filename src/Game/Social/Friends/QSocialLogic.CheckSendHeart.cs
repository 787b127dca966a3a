using System.Globalization;
using System.Text.Json.Nodes;

namespace FernWick.Game;

public sealed partial class QSocialLogic
{
    /// <summary>Counts the hearts that each friend has got today. This day ends at local midnight, not with the game's.</summary>
    sealed class CheckSendHeart
    {
        const string KEY_DATE = "qsl.csh.date", KEY_SENT_TIMES = "qsl.csh.uisht";

        string m_date = "";
        JsonObject m_sentTimes = [];

        static string Today => QTimeUtils.GetLocalStableDateTime().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        static Preferences Stored => World.Current.Get<Preferences>();

        public bool canSendHeart(string friendFbUserId, int maxTimes) =>
            (m_date == Today ? m_sentTimes[friendFbUserId].AsInt() : 0) < maxTimes;

        public void sendHeart(string friendFbUserId)
        {
            if (m_date != Today) (m_date, m_sentTimes) = (Today, []);
            m_sentTimes[friendFbUserId] = m_sentTimes[friendFbUserId].AsInt() + 1;
            save();
        }

        public void load() => (m_date, m_sentTimes) = (Stored.GetText(KEY_DATE), StoredJson.Parse(Stored.GetText(KEY_SENT_TIMES)));

        void save()
        {
            Stored.Set(KEY_SENT_TIMES, m_sentTimes.ToJsonString());
            Stored.Set(KEY_DATE, m_date);
        }
    }
}
