namespace FernWick.Game;

public abstract partial class QPlatformUtils
{
    /// <summary>A local notification that the system shows at a later time.</summary>
    public sealed class sNotification
    {
        public int id, seqId;

        /// <summary>When it is due, on the scale of <see cref="QTimeUtils.GetLocalNowTime"/>, and the seconds until then.</summary>
        public int endTime, seconds;

        public string title = "", text = "", extra = "";

        /// <summary>Seconds until it comes again; 0: once.</summary>
        public int intervalSeconds;
    }
}
