using QJson;

namespace FernWick.Game;

/// <summary>What the inbox and a letter show when they are opened to be looked at.</summary>
static class SampleMails
{
    public static List<Mail> Create() =>
    [
        Write("A parcel from the fair", "You left these at the raffle stall. Thursday has sat on them, but nothing is broken.", 1, 2, 11),
        Write("The lane is closed on Sunday", "Bo is measuring it. It should take about forty sandwiches."),
        Write("Left on the doorstep", "", 1),
    ];

    static Mail Write(string title, string message, params int[] items) => new()
    {
        id = title,
        createdTime = QTimeUtils.StableServerTime,
        content = new MailContent
        {
            type = QGameDefine.MailTypeSystem,
            title = title,
            message = message,
            data = new MailData { rewards = [.. items.Select(item => new MailDataReward { itemId = item, itemCount = 1200 / item })] },
        },
    };
}
