using System.Collections;
using GameEvents;

namespace QMatch3;

/// <summary>Lies over the board while the moves that are left become coins, and counts what the level brings.</summary>
public sealed class QM3GameSuccessDialog : QGameDialogBase
{
    const float SkipDelay = 1.5f, LandingSeconds = 0.8f, MultiplyDelay = 0.8f;
    const int SkippedBonus = 10, SkippedBonusPerMove = 3;

    public Node flyIcon = null!, coinObj = null!, coinObjBig = null!, fxMul2 = null!, fxMul3 = null!;
    public Label coinLabel = null!;
    public Button? skipBtn;
    public Particles collectCoinEffect = null!;

    QEraseMapController mapController = null!;
    Node flyTarget = null!;
    Action? callback;
    int baseCoin, exploreCoin, totalCoin, flyingIcon;

    public QM3GameSuccessDialog() => isIgnoreMask = true;

    QEraseRuntimeData Run => mapController.eraseRuntime;
    bool IsMultiplied => Run.goal.IsCoinGoal && Run.glodMultiply > 1;

    protected override void OnCreated()
    {
        flyIcon.SetActive(false);
        skipBtn?.Node.SetActive(false);
    }

    protected override void OnStarted()
    {
        Listen<EraseIncreaseTargetDisplay>(e => { if (e.target == QLvTarget.COIN) SyncCoin(); });
        Listen<EraseMagicExplore>(e => OnSpecialExploded(e.element));
        Listen<EraseCoinExplore>(e => FlyCoinAndSync(e.element.coordinate.x, e.element.coordinate.y));
    }

    public void Init(QEraseMapController controller)
    {
        mapController = controller;
        baseCoin = Run.level?.RewardBasicCoin ?? 0;
        flyTarget = IsMultiplied ? coinObjBig : coinObj;
        coinObj.SetActive(!IsMultiplied);
        coinObjBig.SetActive(IsMultiplied);
        if (IsMultiplied) PlayAnimation("game_success_open_big");
        PlaySound(IsMultiplied ? "m_coin_pass_1" : "m_pass");
        SyncCoin();
        Delay(SkipDelay, ShowSkipBtn);
    }

    void ShowSkipBtn()
    {
        if (!Run.goal.IsCoinGoal) skipBtn?.Node.SetActive(true);
    }

    /// <summary>There is no board below the sample, so only the counter shows.</summary>
    public override void ShowSample()
    {
        coinObj.SetActive(true);
        coinObjBig.SetActive(false);
        coinLabel.Text = "1240";
    }

    // ---- Coins of the bonus

    void OnSpecialExploded(QEraseElement element)
    {
        int coins = QEraseDefine.MagicToCoin(element.name);
        if (coins <= 0) return;
        exploreCoin += coins;
        FlyCoinAndSync(element.coordinate.x, element.coordinate.y);
    }

    public void SyncCoin()
    {
        totalCoin = Run.goal.coins + exploreCoin + baseCoin;
        coinLabel.Text = $"{totalCoin}";
    }

    /// <summary>A coin flies from a cell to the counter, in a high arc.</summary>
    public void FlyCoinAndSync(int x, int y)
    {
        Node coin = flyIcon.Copy(flyIcon.Parent);
        coin.SetActive(true);
        coin.WorldPosition = mapController.eraseMapBoard.Coordinate2WordPos(x, y);
        Vector2 to = flyTarget.WorldPosition, middle = (coin.WorldPosition + to) / 2;
        float high = World.Root.Size.Y * 0.75f;
        middle.Y = middle.Y >= high ? middle.Y + 20 : high;
        flyingIcon++;
        collectCoinEffect.Node.WorldPosition = to;
        coin.DoBezier(middle, to, 1).Then(() =>
        {
            SyncCoin();
            collectCoinEffect.Node.SetActive(true);
            collectCoinEffect.Restart();
            PlaySound("ui_coin");
            coin.Destroy();
            flyingIcon--;
        });
    }

    /// <summary>Ends the bonus and pays for the moves that were left, unless it has earned more already.</summary>
    public void OnSkipBonus()
    {
        if (callback is not null) return;
        mapController.SkipBonus();
        exploreCoin = Math.Max(exploreCoin, Run.successMoveLeft * SkippedBonusPerMove + SkippedBonus);
        Run.ResetBonusScore();
        Run.IncreaseBonusScore(exploreCoin);
        SyncCoin();
        skipBtn?.Node.SetActive(false);
    }

    // ---- The end

    /// <summary>The level is over: closes when the last coin has landed.</summary>
    public void Finish(Action? callback)
    {
        this.callback = callback;
        if (IsMultiplied) Delay(MultiplyDelay, () =>
        {
            PlaySound("m_coin_pass_2");
            StartRoutine(IncreaseGold());
        });
        else if (flyingIcon == 0) CloseAndCallback();
        else Delay(LandingSeconds, CloseAndCallback);
    }

    IEnumerator IncreaseGold()
    {
        fxMul2.SetActive(Run.glodMultiply == 2);
        fxMul3.SetActive(Run.glodMultiply == 3);
        yield return Wait.Seconds(1);
        Tween.Count(totalCoin, totalCoin * Run.glodMultiply, 1, coins => coinLabel.Text = $"{coins}", Ease.InSine, this);
        yield return Wait.Seconds(1.5f);
        CloseAndCallback();
    }

    public void CloseAndCallback() => dialogManager.PopDialog(this, callback);
}
