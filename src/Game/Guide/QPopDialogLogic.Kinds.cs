namespace FernWick.Game;

public partial class QPopDialogLogic
{
    /// <summary>What starts a chain of pop-ups.</summary>
    public enum PopCondition { NULL, enter_home, m3_retry_no_energy, logged_in, m3_pass, unlock_home, m3_fail }

    /// <summary>What can pop up.</summary>
    public enum PopEvent
    {
        NULL, beginner_pack, energy_dialog, seven_days, fb_guide, fb_bind_reward, monthly_signin, remove_ads, new_feature,
        rate_us, m3_clear, weekly_challenge, unimplement, unlock_event_room,
    }

    public enum EatType
    {
        /// <summary>The chain goes on.</summary>
        NoEat,
        /// <summary>The chain ends once this one has shown.</summary>
        Eat,
        /// <summary>Left out when an earlier one has shown.</summary>
        BeEaten,
    }
}
