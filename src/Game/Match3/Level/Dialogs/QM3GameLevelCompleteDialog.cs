using GameEvents;
using static FernWick.Game.QUserData;

namespace QMatch3;

/// <summary>The reward of a won level. It has been paid already; here it is celebrated.</summary>
public sealed class QM3GameLevelCompleteDialog : QGameDialogBase
{
    const float FlightSeconds = 1.5f;
    const int StreamCoins = 8;
    const float StreamApart = 0.06f, StreamSeconds = 0.5f;

    public Label coinLabel = null!, winCountLabel = null!;
    public Node winShareRoot = null!, coinImg = null!, coinImgBig = null!, streamCoin = null!;
    public QUserCoinLabel userCoins = null!;
    public Button continueButton = null!;

    Action? callback;
    bool isCoinLevel, continueTaped, shareChecked;

    /// <summary>It comes in with clips of its own, but makes way for the rating question like any other panel.</summary>
    protected override bool IsPanel => true;

    /// <param name="coin">What the level has paid.</param>
    /// <param name="callback">Runs when the player has left.</param>
    public void Init(QEraseRuntimeData runtime, int coin, int failedCount, Action? callback)
    {
        this.callback = callback;
        QUserData player = Player;
        userCoins.SetInitValue(player.GetCoins() - coin);
        winShareRoot.SetActive(false);
        QLocalizeLabel.SetText(winCountLabel, "TID_CODE_SHARE_CONSTANT", player.m3UserData.GetWinCount());

        isCoinLevel = runtime.goal.IsCoinGoal;
        bool isBig = isCoinLevel && runtime.glodMultiply > 1;
        coinImg.SetActive(!isBig);
        coinImgBig.SetActive(isBig);
        continueButton.Node.Touchable = false;
        PlayAnimation(isBig ? "game_level_complete_open_big" : "game_level_complete_open", () =>
        {
            shareChecked = true;
            continueButton.Node.Touchable = true;
        });
        PlaySound(isBig ? "m_coin_pass_3" : "m_pass_reward");
        CountUp(coin);
        if (player.GetLevel() >= QEraseGameLogic.FirstLevelToAskForAds) Send(QGA_ShowInterstitial.Create("level_complete", null));
    }

    void CountUp(int coin)
    {
        coinLabel.Text = "0";
        MotionStyle motion = World.Get<Theme>().Motion("count");
        Tween.Count(0, coin, motion.Seconds, count => coinLabel.Text = $"{count}", motion.Ease, this).After(0.45f);
    }

    public void OnContinue()
    {
        if (!shareChecked || continueTaped || dialogManager.GetTop() != this) return;
        continueTaped = true;
        Send(TryRateIt.Create(FlyCoins, FlyCoins));
    }

    void FlyCoins()
    {
        PlayAnimation(isCoinLevel ? "game_level_complete_open_big_A" : "game_level_complete_open_A");
        Node from = isCoinLevel ? coinImgBig : coinImg;
        Send(UserAddItemWithAnim.Create(ItemType.COIN, 0, "", from.WorldPosition));
        StreamTo(userCoins.GetFlyTarget().WorldPosition, from);
        Delay(FlightSeconds, () =>
        {
            PlaySound("m_coin_pass_4");
            // Leaving clears the dialog stack behind the transition. If the dialog closed before that, the finished board would flash up.
            if (callback is null) CloseDialog();
            else callback();
        });
    }

    /// <summary>
    /// Flies a stream of small coins to the counter, which counts up as they land and ends just before the dialog closes.
    /// </summary>
    void StreamTo(Vector2 counter, Node source)
    {
        for (int i = 0; i < StreamCoins; i++)
        {
            Node coin = streamCoin.Copy(Node);
            coin.WorldPosition = source.WorldPosition;
            Vector2[] way = QCommonPromptLayer.Bow(coin.WorldPosition, counter, isReverse: i % 2 == 0);
            Delay(i * StreamApart, () =>
            {
                coin.SetActive(true);
                coin.MoveWorldAlong(way, StreamSeconds, Ease.InSine, smooth: false).Then(coin.Destroy);
            });
        }
        if (userCoins.label is { } label)
            userCoins.CountTo(label, Player.GetCoins(), StreamApart * StreamCoins + 0.2f, StreamSeconds);
    }

    public void OnShareWin() => Send(ShareM3WinConstant.Create());

    public override void ShowSample() => Init(SampleRun.Make(), 280, 0, null);
}
