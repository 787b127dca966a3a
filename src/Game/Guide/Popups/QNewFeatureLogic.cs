using GameEvents;
using static FernWick.Game.QMenuButtonManager;

namespace FernWick.Game;

/// <summary>Announces a feature once, when the player has reached its level, and marks its button as new.</summary>
public sealed class QNewFeatureLogic : QLogicBase
{
    static readonly Dictionary<string, MenuButtonId> Buttons = new()
    {
        [QNewFeatureUtils.Feature_Daily_Quest] = MenuButtonId.DAILYTASK,
        [QNewFeatureUtils.Feature_Monthly_Sign_In] = MenuButtonId.MONTHLY,
        [QNewFeatureUtils.Feature_Seven_Days_Login] = MenuButtonId.SEVEN_DAYS,
        [QNewFeatureUtils.Feature_Weekly_Challenge] = MenuButtonId.WEEKLY_CHALLENGE,
    };

    protected override void registerEvents()
    {
        Listen<UserDataProps.Level>(_ => OnLevelChanged());
        Listen<TryPopDialog>(OnTryPopDialog);
        Listen<NewFeatureShown>(OnNewFeatureShown);
    }

    static void OnLevelChanged()
    {
        if (Player.GetLevel() < Player.shownFeatureLevel) Player.shownFeatureLevel = Player.GetLevel();
    }

    static void OnTryPopDialog(TryPopDialog asked)
    {
        QUIManager ui = QUIManager.Instance;
        if (asked.eventType != QPopDialogLogic.PopEvent.new_feature || ui.FindDialog(Dialogs.Main_New_System_Open_Dialog) is not null)
            return;
        if (TakeDueFeature() is not { } feature) return;

        QMainNewFeatureDialog? dialog = ui.PushDialog(Dialogs.Main_New_System_Open_Dialog);
        dialog?.Init(feature);
        asked.trigger(dialog);
    }

    /// <summary>Each level is looked at once; the record notes the feature as announced.</summary>
    static QTableNewFeature.Entry? TakeDueFeature()
    {
        using var together = Player.ChangeTogether();
        int level = Player.GetLevel();
        QTableNewFeature.Entry? feature = null;
        if (level != Player.shownFeatureLevel)
        {
            feature = QNewFeatureUtils.GetEntryOpenByLevel(level);
            Player.shownFeatureLevel = level;
        }
        feature ??= QNewFeatureUtils.GetSpecialCheckFeature();
        if (feature is not null) Player.AddPopedFeature(feature.Id);
        return feature;
    }

    static void OnNewFeatureShown(NewFeatureShown shown)
    {
        if (Buttons.TryGetValue(shown.entry.Id, out MenuButtonId button)) QMenuButtonManager.Instance.SetNewFeature(button, true);
    }
}
