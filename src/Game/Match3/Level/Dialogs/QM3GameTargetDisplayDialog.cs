using GameEvents;
using static FernWick.Game.QUserData;

namespace QMatch3;

/// <summary>Opens a page: shows its goals and leaves by itself, or, in a coin level, sells a multiplier for its coins.</summary>
public sealed class QM3GameTargetDisplayDialog : QGameDialogBase
{
    /// <summary>Time to read the goals.</summary>
    const float ReadingSeconds = 0.9f;

    /// <summary>The slot of one goal. Unlike <see cref="QMatch3.M3Target"/> it shows no progress.</summary>
    public sealed class M3Target
    {
        public Node root = null!;
        public Image icon = null!;
        public Label num = null!;
    }

    public M3Target[] targets = [];
    public Node normalLevelRoot = null!, coinLevelRoot = null!, gemIcon = null!, plainIcon = null!;
    public Node[] btnX = [];
    public Label[] gemText = [];
    public Label coinDescText = null!;
    bool isEditor, autoContinue, _isBehindFade;
    float _secondsLeft;

    static QTableGameConfig.Entry Config => QGameRuntime.Instance.GameConfig;

    public void Init(QEraseRuntimeData runtime, bool isEditor)
    {
        this.isEditor = isEditor;
        bool isCoinLevel = runtime.goal.IsCoinGoal;
        normalLevelRoot.SetActive(!isCoinLevel);
        coinLevelRoot.SetActive(isCoinLevel);
        if (isCoinLevel) InitCoinLevel(runtime.levelId);
        else InitNormalLevel(runtime.goal);
    }

    void InitCoinLevel(int levelId)
    {
        bool isOffered = levelId >= Config.M3CoinLevelMultiplyStart;
        QLocalizeLabel.SetText(coinDescText, isOffered ? "TID_UI_MULTIPLY_COINS_DESC_2" : "TID_UI_MULTIPLY_COINS_DESC");
        for (int i = 0; i < btnX.Length; i++)
        {
            btnX[i].SetActive(isOffered && i <= Config._M3CoinLevelMultiplyRatioCount);
            if (i >= 1) gemText[i - 1].Text = $"{Config.GetM3CoinLevelMultiplyGemByIndex(i - 1)}";
        }
        gemIcon.SetActive(isOffered);
        plainIcon.SetActive(!isOffered);
        autoContinue = !isOffered;
    }

    void InitNormalLevel(QEraseGoal goal)
    {
        for (int i = 0; i < targets.Length; i++)
        {
            targets[i].root.SetActive(i < goal.targets.Length);
            if (i >= goal.targets.Length) continue;
            targets[i].num.Text = $"{goal.targets[i].need}";
            GoalPicture.Show(targets[i].icon, goal.targets[i].target);
        }
        autoContinue = true;
    }

    /// <summary>The time to read begins when no transition covers the screen.</summary>
    public override void OnAppearFinished()
    {
        if (!autoContinue) return;
        Listen<ScreenFadeState>(fade => _isBehindFade = fade.hasScreenFade);
        _secondsLeft = ReadingSeconds;
    }

    public override void Update(float dt)
    {
        if (_secondsLeft <= 0 || _isBehindFade) return;
        _secondsLeft -= dt;
        if (_secondsLeft <= 0) OnClose();
    }

    public void OnClickX1() => Choose(1);
    public void OnClickX2() => Buy(2);
    public void OnClickX3() => Buy(3);

    void Buy(int multiply)
    {
        if (!isPushed) return;
        if (isEditor)
        {
            Choose(1);
            return;
        }
        Send(UserCheckAndCostItem.Create(ItemType.GEM, Config.GetM3CoinLevelMultiplyGemByIndex(multiply - 2), isPaid =>
        {
            if (!isPaid) return;
            PlaySound("ui_purchase");
            Choose(multiply);
        }, $"coin_level_x{multiply}"));
    }

    void Choose(int multiply)
    {
        if (!isPushed) return;
        Send(GoldMultiply.Create(multiply));
        OnClose();
    }

    public override void ShowSample() => Init(SampleRun.Make(), isEditor: false);
}
