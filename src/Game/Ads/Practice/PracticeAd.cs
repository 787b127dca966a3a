namespace FernWick.Game;

/// <summary>
/// One ad of the practice network: the next of its posters, over the whole game, with a countdown. A rewarded one can be left at any
/// time and pays when the countdown is over; an interstitial can be left only then.
/// </summary>
public sealed class PracticeAd : Component
{
    /// <param name="Countdown">Seconds until the reward, or until an interstitial can be closed.</param>
    /// <param name="Length">Seconds until it closes by itself.</param>
    sealed record Timing(float Countdown, float Length, string WaitText, string OverText);

    static readonly Timing Video = new(5, 5.7f, "TID_UI_PRACTICE_AD_WATCH", "TID_UI_PRACTICE_AD_EARNED");
    static readonly Timing Interstitial = new(2, 8, "TID_UI_PRACTICE_AD_BREAK", "TID_UI_PRACTICE_AD_BREAK");
    const float ArriveSeconds = 0.4f, FadeSeconds = 0.25f, PopSeconds = 0.25f;

    /// <summary>For its pictures; the loading screen stays so long.</summary>
    const double Patience = 5;

    /// <summary>Which poster is next, so that a player sees them all in turn.</summary>
    sealed class Turn
    {
        public int Next = World.Current.Get<Random>().Next(1000);
    }

    public Node dusk = null!, board = null!, posters = null!, close = null!, countdown = null!, tick = null!;
    public Label seconds = null!, hint = null!;
    public ProgressBar progress = null!;

    Timing _timing = Video;
    Action<AdSignal> _tell = _ => { };
    float _elapsed;
    int _shownSeconds = -1;
    bool _isOpen, _isClosed;
    PictureWait? _pictureWait;

    bool IsRewarded => _timing == Video;

    protected override void OnCreated() => posters.Children[World.Get<Turn>().Next++ % posters.Children.Count].SetActive(true);

    public void Play(AdFormat format, Action<AdSignal> tell)
    {
        _timing = format == AdFormat.Rewarded ? Video : Interstitial;
        _tell = tell;
        close.SetActive(IsRewarded);
        QLocalizeLabel.SetText(hint, _timing.WaitText);
        dusk.Alpha = 0; // the loading screen below is as dark
        board.Alpha = 0;
        _pictureWait = new(board, Patience);
        AwaitPictures();
    }

    /// <summary>The countdown begins when the poster can be seen.</summary>
    void AwaitPictures()
    {
        if (!_pictureWait!.IsOver()) return;
        _pictureWait = null;
        board.FadeTo(1, ArriveSeconds, Ease.Linear).Then(Open);
    }

    /// <summary>Takes the place of the loading screen, whose sign the poster hides by now.</summary>
    void Open()
    {
        if (_isOpen) return;
        _isOpen = true;
        _tell(new AdSignal.Opened());
        _tell(new AdSignal.Impression("practice"));
        World.Post(() => dusk.Alpha = 1); // signals are posted, too: the dark must neither double nor lift
    }

    public override void Update(float dt)
    {
        if (_isClosed) return;
        if (_pictureWait is not null) AwaitPictures();
        if (_pictureWait is not null) return;
        _elapsed += dt;
        progress.Value = Math.Min(_elapsed / (IsRewarded ? _timing.Countdown : _timing.Length), 1);
        ShowSeconds(Math.Max((int)MathF.Ceiling(_timing.Countdown - _elapsed), 0));
        if (_elapsed >= _timing.Length) OnClose();
    }

    void ShowSeconds(int left)
    {
        if (left == _shownSeconds) return;
        _shownSeconds = left;
        seconds.Text = left > 0 ? $"{left}" : "";
        Pop(countdown);
        if (left > 0) return;

        if (IsRewarded) _tell(new AdSignal.Rewarded());
        World.Post(ShowEnd); // signals are posted, too: the tick must not promise a reward that isn't saved yet
    }

    void ShowEnd()
    {
        QLocalizeLabel.SetText(hint, _timing.OverText);
        tick.SetActive(IsRewarded);
        countdown.SetActive(IsRewarded);
        close.SetActive(true);
        if (!IsRewarded) Pop(close);
    }

    static void Pop(Node node)
    {
        node.Scale = new Vector2(0.8f);
        node.ScaleTo(1, PopSeconds, Ease.OutBack);
    }

    /// <summary>The cross and the back key.</summary>
    void OnClose()
    {
        if (_isClosed || !close.IsActive) return;
        _isClosed = true;
        Open();
        Node.FadeTo(0, FadeSeconds, Ease.Linear).Then(() =>
        {
            Node.Destroy();
            QUIManager.Instance.GuardLastClick(); // no dialog closes, but the home or a level lies below
            _tell(new AdSignal.Closed());
        });
    }
}
