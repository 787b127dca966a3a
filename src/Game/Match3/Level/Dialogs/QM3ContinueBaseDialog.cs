using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>Offers to go on when moves or time are used up. Each continue of a level has its own price.</summary>
public abstract class QM3ContinueBaseDialog : QGameDialogBase
{
    const int LastNamedContinue = 5;

    protected QTableM3TimesPrice.Entry? entry { get; private set; }
    protected QEraseRuntimeData runtimeData { get; private set; } = null!;
    Action<bool>? callback;

    public Label title = null!, costGem = null!, gain = null!;
    public Image gainIcon = null!;
    public Node time = null!, move = null!;

    /// <param name="callback">Hears, once, whether the level goes on with a video; nothing after a purchase.</param>
    public virtual void Init(QEraseRuntimeData runtime, Action<bool> callback)
    {
        (runtimeData, this.callback) = (runtime, callback);
        entry = QTableManager.Instance.GetM3TimesPriceByID(runtime.ContinueTimes + 1)
            ?? QTableManager.Instance.GetM3TimesPrice().entries.MaxBy(price => price.Id);
        costGem.Text = $"{entry?.CostGem}";
        QTableGameConfig.Entry config = QGameRuntime.Instance.GameConfig;
        bool isTime = runtime.mode == QMapMode.TIME;
        QLocalizeLabel.SetText(title, isTime ? "TID_CODE_NO_MORE_TIME" : "TID_CODE_NO_MORE_STEP");
        time.SetActive(isTime);
        move.SetActive(!isTime);
        gain.Text = $"+{(isTime ? config.M3BuyTimeNum : config.M3BuyStepNum)}";
        if (isTime) gainIcon.SetPicture("Icons/menu_stopwatch");
    }

    /// <summary>Shows what comes on top of moves or time.</summary>
    protected void ShowExtra(Node root, Image icon)
    {
        bool hasExtra = false;
        for (int i = 0; i < entry?._ExtraBoosterCount; i++) hasExtra |= entry.GetExtraBoosterByIndex(i) is { Length: > 0 };
        root.SetActive(hasExtra);
        if (hasExtra) icon.SetPicture(entry!.ExtraBoosterIcon);
    }

    public void OnPurchase()
    {
        if (entry is not { } price) return;
        QEraseRuntimeData run = runtimeData;
        string slot = $"continue{Math.Min(run.ContinueTimes + 1, LastNamedContinue)}";
        Send(UserCheckAndCostItem.Create(QUserData.ItemType.GEM, price.CostGem, isPaid =>
        {
            if (isPaid) CloseThen(GoOn);
        }, slot));
        bool isChallenge = run.gameMode == QGameMode.CHALLENGE;
        Send(QGB_SendBoosterUseBi.Create(isChallenge ? "weekly_challenge" : "level", isChallenge ? run.stageId : run.levelId,
            run.UUID, slot, 0, 0));

        void GoOn()
        {
            Send(AddMoveOrTime.Create());
            Send(PurchaseContinue.Create(price, run.mode));
            run.increaseContinueTimes();
            run.CostGemInGame(price.CostGem);
        }
    }

    public override void OnClose() => CloseThen(() => Send(EraseTryEndGame.Create(runtimeData, DoCallback)));

    public void DoCallback(bool watchVideoContinue)
    {
        Action<bool>? answer = callback;
        callback = null;
        answer?.Invoke(watchVideoContinue);
    }

    public override void ShowSample() => Init(SampleRun.Make(), _ => { });
}
