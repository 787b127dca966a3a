namespace FernWick.Game;

/// <summary>One day of the calendar: its number, and its present or the stamp that has replaced it.</summary>
public sealed class MonthlySignInDayItem : QComponentBase
{
    const string StampClip = "UI_main_monthly_button_click";

    int _day;

    public Node goClaimed = null!, goReward = null!, claimEffect = null!;
    public Image imgItem = null!, imgCountBg = null!;
    public Label txtDay = null!, txtCount = null!;

    static int Today => QTimeUtils.GetNormalRefreshTime().Day;

    /// <summary>A day of the month before or after.</summary>
    public void InitEmpty(int day)
    {
        _day = day;
        txtDay.Text = $"{day}";
    }

    /// <summary>With -1 for item and count it keeps the present that it shows.</summary>
    public void InitNormal(int day, bool claimed, int itemId, int count)
    {
        InitEmpty(day);
        goClaimed.SetActive(claimed);
        goReward.SetActive(!claimed);
        imgItem.Grey = day < Today;
        if (itemId > 0 && QGameTableTools.GetItemIcon(itemId) is { } icon) imgItem.SetPicture(icon);
        if (count < 1) return;
        txtCount.Text = $"{count}";
        txtCount.Node.SetActive(count > 1);
        imgCountBg.Node.SetActive(count > 1);
    }

    public void OnClick()
    {
        if (_day != Today) return;
        if (QGameRuntime.Instance.isOffline) QCommonMessageDialog.Tell("TID_CODE_OFFLINE_WARNING_TEXT", "TID_UI_CONFIRM");
        else Send(GameEvents.MonthlySignIn.Create());
    }

    /// <summary>Plays the stamp's animation, and calls back when it has landed.</summary>
    public void SetClaimed(Action? callback)
    {
        Node.MoveToFront();
        claimEffect.SetActive(true);
        PlayAnimation(StampClip, callback);
    }
}
