using System.Globalization;

namespace FernWick.Game;

/// <summary>Writes the times of the energy into labels.</summary>
public static class QEnergyTimeFormatUtils
{
    static EnergyData Energy => QGameRuntime.Instance.userData.energyData;

    /// <summary>Hours and minutes; the last minute in seconds.</summary>
    public static void UpdateUnlimitedRemainTime(Label? label)
    {
        int seconds = Math.Max((int)Energy.unlimitedEnergyRemainingTime.TotalSeconds, 0), minutes = seconds / 60;
        Write(label, seconds < 60 ? seconds : minutes);
    }

    public static void UpdateHeartCdTime(Label? label) => Write(label, Energy.secondsToNextPoint);

    /// <summary>Like "02 : 05" for 125. A string is only made when the label says something else.</summary>
    static void Write(Label? label, long sixtieths)
    {
        Span<char> text = stackalloc char[32];
        (sixtieths / 60).TryFormat(text, out int first, "00", CultureInfo.InvariantCulture);
        " : ".CopyTo(text[first..]);
        (sixtieths % 60).TryFormat(text[(first + 3)..], out int second, "00", CultureInfo.InvariantCulture);
        text = text[..(first + 3 + second)];
        if (label is not null && !text.SequenceEqual(label.Text)) label.Text = text.ToString();
    }
}
