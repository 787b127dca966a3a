namespace FernWick.Game;

/// <summary>
/// The base of every dialog: the home, a level and all that pops up. It opens and closes with its clips and sounds, answers the back
/// key by clicking its back button, and asks for a banner while it lies on top.
/// </summary>
public abstract partial class QGameDialogBase : QComponentBase
{
    const float CoverSeconds = 0.16f, ScreenSeconds = 0.25f, DissolveSeconds = 0.5f;

    bool _isIgnoreMask;
    bool m_bannerShowing;

    /// <summary>
    /// Clips of the dialog's own object. Without one, its panel comes and goes as the theme says; without a panel, at once.
    /// </summary>
    public string openAnim = "";
    public string closeAnim = "";
    public ButtonSound openSound = ButtonSound.Open;
    public ButtonSound closeSound = ButtonSound.Close;

    /// <summary>Nothing is dimmed below it, since nothing can be seen there, and a panel over it dims it as gently as the home.</summary>
    public bool fillsScreen;

    /// <summary>Raised when the dialog has gone.</summary>
    public event Action? ClosedEvent;

    /// <summary>The stack that holds it.</summary>
    public QUIManager dialogManager { get; set; } = null!;

    /// <summary>The template it was made from.</summary>
    public string dialogName { get; set; } = "";
    public QUIManager.UIResolutionType resolutionType { get; set; }

    /// <summary>
    /// True from the push until the closing begins. Afterwards no button and no handler of the template fires; only timers and late
    /// callbacks have to check this.
    /// </summary>
    public bool isPushed { get; private set; }

    /// <summary>Faded out below another panel.</summary>
    public bool IsCovered { get; private set; }

    /// <summary>While the dialog waits for its pictures, and so isn't seen yet; then null. Its opening animation begins whole.</summary>
    internal PictureWait? PictureWait { get; set; }

    /// <summary>False for a whole screen.</summary>
    protected virtual bool IsPanel => Node.GetBelow<Arrival>(inactiveToo: true) is not null;

    /// <summary>While its closing clip plays.</summary>
    public bool isClosing { get; private set; }

    /// <summary>The dim mask is never placed directly below this dialog, and the back key reaches the dialog beneath as well.</summary>
    public bool isIgnoreMask
    {
        get => _isIgnoreMask;
        set
        {
            if (_isIgnoreMask == value) return;
            _isIgnoreMask = value;
            dialogManager?.ResetOrder();
        }
    }

    /// <summary>Opens the dialog and returns the length of its opening animation; the callback runs at its end.</summary>
    public virtual float OnPush(Action? callback)
    {
        isClosing = false;
        isPushed = true;
        Node.Locked = false;
        Play(openSound);
        return Appear(() =>
        {
            callback?.Invoke();
            if (isPushed) TryShowBanner();
        });
    }

    public virtual float OnPop(Action? callback)
    {
        isPushed = false;
        Node.Locked = true;
        Node.Suspended = false;
        Play(closeSound);
        TryHideBanner();
        return Disappear(callback, needDestroy: true);
    }

    public virtual void OnLoseTop() { }
    public virtual void OnBecomeTop() => TryShowBanner();

    /// <summary>Clicks the first back button below, if that one is valid.</summary>
    public virtual void OnBackKey()
    {
        if (QIntroManager.Instance.IsIntroRunning) return;
        if (Node.GetBelow<QBackButton>(inactiveToo: true) is { } back && back.IsValid()) back.Get<Button>()?.Click();
    }

    /// <summary>
    /// False where a press of Enter would be too quick an answer: it would pay, play an ad, give something up, or lead out of the game.
    /// </summary>
    protected virtual bool IsConfirmedByKey => IsPanel;

    /// <summary>Clicks the panel's green button, if there is just one.</summary>
    public void OnConfirmKey()
    {
        if (!IsConfirmedByKey || PictureWait is not null) return;
        List<Button> buttons = [];
        Node.GetAllBelow(buttons);
        buttons.RemoveAll(static button => button.Get<Image>()?.Picture?.Path is not ("UI/button_main" or "UI/button_play"));
        if (buttons is [var answer]) answer.Click();
    }

    public virtual void SetVisible(bool visible)
    {
        Node.SetActive(visible);
        OnVisible(visible);
    }

    public virtual void OnVisible(bool visible) { }

    public virtual float Appear(Action? callback)
    {
        SetVisible(true);
        if (openAnim.Length > 0) return PlayAnimation(openAnim, Finish);
        if (Node.GetBelow<Arrival>() is not { } arrival)
        {
            Finish();
            return 0;
        }
        // The opening animation begins in the next frame, when the dialog has been filled.
        Delay(arrival.Seconds, Finish);
        FadeBeside(arrival, isIn: true, arrival.Seconds);
        return arrival.Seconds;

        void Finish()
        {
            callback?.Invoke();
            OnAppearFinished();
        }
    }

    public virtual float Disappear(Action? callback, bool needDestroy)
    {
        Arrival? panel = closeAnim.Length > 0 ? null : Node.GetBelow<Arrival>();
        if (!Node.IsActive || (closeAnim.Length == 0 && panel is null))
        {
            if (fillsScreen && Node.IsActive && callback is not null)
            {
                Dissolve(callback, ScreenSeconds);
                return 0;
            }
            if (needDestroy) Node.Destroy();
            callback?.Invoke();
            CallCloseEvent();
            return 0;
        }

        isClosing = true;
        float seconds = panel?.Leave() ?? PlayAnimation(closeAnim);
        if (panel is not null) FadeBeside(panel, isIn: false, seconds);
        // The timer runs on the UI manager: a timer of the dialog's own would end if the dialog were hidden meanwhile.
        if (seconds > 0) dialogManager.Delay(seconds, Finish);
        else Finish();
        return seconds;

        void Finish()
        {
            if (needDestroy) Node.Destroy();
            isClosing = false;
            OnDisappearFinished();
            callback?.Invoke();
            CallCloseEvent();
        }
    }

    /// <summary>What lies beside a panel, like the rays behind it, comes and goes with it.</summary>
    void FadeBeside(Arrival panel, bool isIn, float seconds)
    {
        foreach (Node beside in Node.Children)
        {
            if (beside == panel.Node || beside.GetBelow<Arrival>(inactiveToo: true) is not null) continue;
            float alpha = isIn ? beside.Alpha : 0;
            if (isIn) beside.Alpha = 0;
            beside.FadeTo(alpha, seconds, Ease.Linear);
        }
    }

    /// <summary>A whole screen without an opening clip, now that it can be seen.</summary>
    internal void FadeIn()
    {
        if (openAnim.Length > 0 || IsPanel) return;
        Node.Alpha = 0;
        FadeWhole(1, ScreenSeconds);
    }

    /// <summary>Fades the dialog as one picture.</summary>
    protected void FadeWhole(float alpha, float seconds)
    {
        Node.GetOrAdd<FadeGroup>();
        Node.FadeTo(alpha, seconds, Ease.Linear);
    }

    /// <summary>
    /// For a whole screen that gives way to another: what follows opens below it, and as soon as that can be seen, this one fades. Taken
    /// away at once, it would leave an empty page or a flash of the home.
    /// </summary>
    protected void Dissolve(Action? callback, float seconds = DissolveSeconds)
    {
        if (PictureWait is not null) Node.SetActive(false); // it was never seen
        Node.SortingOrder = 1;
        Node.GetBelow<Arrival>()?.Leave();
        callback?.Invoke();
        CallCloseEvent();
        dialogManager.WhenSeenWhole(() =>
        {
            if (!IsAlive) return;
            Node.Touchable = false; // what can be seen takes clicks, too
            FadeWhole(0, seconds);
            dialogManager.Delay(seconds, Node.Destroy);
        });
    }

    /// <summary>Fades a panel away as long as another one lies over it. Whole screens stay.</summary>
    /// <param name="soon">The next panel is still waiting for its pictures.</param>
    internal void SetCovered(bool covered, bool soon)
    {
        if (fillsScreen || !IsPanel) return;
        Node.SortingOrder = soon ? 1 : 0; // the dark now lies over the panel, which would snap dark before it fades
        Node.Touchable = !soon;
        if (IsCovered == covered) return;
        IsCovered = covered;
        FadeWhole(covered ? 0 : 1, CoverSeconds);
    }

    /// <summary>What close buttons call.</summary>
    public virtual void OnClose() => CloseDialog();

    /// <summary>Prepares the dialog for a step of the tutorial or of a story.</summary>
    public virtual void InitForFTE(string storyId) { }
    public virtual void InitForDailyTask(int dailyTaskId) { }

    /// <summary>
    /// Fills the dialog with sample data, for previews and layout checks. Long texts and large numbers are the most useful.
    /// </summary>
    public virtual void ShowSample() { }

    public virtual void OnAppearFinished() { }
    public virtual void OnDisappearFinished() { }

    public void CloseDialog() => dialogManager.PopDialog(this);

    /// <summary>
    /// Closes the dialog and runs the action when it has gone. Does nothing once closing has begun, so the action can't run twice.
    /// </summary>
    public void CloseThen(Action? then)
    {
        if (isPushed) dialogManager.PopDialog(this, then);
    }

    public void CallCloseEvent() => ClosedEvent?.Invoke();

    public void PlaySound(string audioName) => Send(GameEvents.PlaySound.Create(audioName, 1, null, false));

    void Play(ButtonSound sound)
    {
        if (sound != ButtonSound.None) Send(GameEvents.PlaySound.Create(sound, 1, null, false));
    }

    public void TryShowBanner()
    {
        Log.Info("[QGameDialogBase.TryShowBanner] is called");
        Send(GameEvents.QGA_TryShowBanner.Create(dialogName, () => m_bannerShowing = true));
    }

    public void TryHideBanner()
    {
        Log.Info($"[QGameDialogBase.TryHideBanner] is called. m_bannerShowing is {(m_bannerShowing ? "true" : "false")}.");
        if (!m_bannerShowing) return;
        m_bannerShowing = false;
        Send(GameEvents.QGA_HideBanner.Create());
    }
}
