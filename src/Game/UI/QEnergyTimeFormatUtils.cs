namespace FernWick.Game;

/// <summary>Writes the times of the energy into labels.</summary>
public static class QEnergyTimeFormatUtils
{
    static EnergyData Energy => QGameRuntime.Instance.userData.energyData;

    /// <summary>Hours and minutes; the last minute in seconds.</summary>
    public static void UpdateUnlimitedRemainTime(Label? label)
    {
        int seconds = Math.Max((int)Energy.unlimitedEnergyRemainingTime.TotalSeconds, 0), minutes = seconds / 60;
        Write(label, seconds < 60 ? $"00 : {seconds:00}" : $"{minutes / 60:00} : {minutes % 60:00}");
    }

    public static void UpdateHeartCdTime(Label? label)
    {
        long left = Energy.secondsToNextPoint;
        Write(label, $"{left / 60:00} : {left % 60:00}");
    }

    static void Write(Label? label, string text)
    {
        if (label is not null) label.Text = text;
    }
}
