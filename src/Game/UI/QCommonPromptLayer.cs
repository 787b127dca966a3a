namespace FernWick.Game;

/// <summary>
/// Lies in front of all dialogs for the whole run and shows what passes over them: the floating tip, transitions that cover the screen, and
/// icons that fly to the counter of what they stand for.
/// </summary>
public sealed partial class QCommonPromptLayer : QComponentBase
{
    public enum ScreenFadeType { WHITE_FADE, CURTAIN_FADE, M3_BG, COUNT }

    /// <summary>A transition: its template, the clips that cover and uncover the screen, and the sound of both.</summary>
    public sealed class ScreenFadeConfig
    {
        public ScreenFadeType type;
        public string dialog = "", fadeInAnim = "", fadeOutAnim = "", sound = "";
    }

    /// <summary>A text, or the name of a picture, and the callback for when it has been shown.</summary>
    public sealed record PromptUnit(string text, PromptUnit.Callback? callback)
    {
        public delegate void Callback(string text);
    }

    /// <summary>How an item flies: its icon, its sounds, how small it gets and whether it vanishes in its target.</summary>
    readonly record struct Flight(QFlyResIcon Icon, string Sound, string FlySound, float EndScale = 1, bool Vanishes = false);

    const string TipSequence = "ShowTip";

    /// <summary>The tween id of all flights, by which pop-ups wait for them.</summary>
    public const string FlySequence = "prompt_fly_res";

    float _tipHeight;
    bool _hasScreenFade, _holdsIntro;

    public ScreenFadeConfig[] screenFadeCfgs = [];
    public Node tip = null!;
    public Label promptLabel = null!, promptTipLabel = null!;
    public QFlyResIcon coinFlyTemplate = null!, gemFlyTemplate = null!, itemFlyTemplate = null!,
        beatyFlyTemplate = null!, ticketFlyTemplate = null!;

    protected override void OnCreated()
    {
        tip.SetActive(false);
        foreach (QFlyResIcon icon in (QFlyResIcon[])[coinFlyTemplate, gemFlyTemplate, itemFlyTemplate, beatyFlyTemplate, ticketFlyTemplate])
            icon.Node.SetActive(false);
        _tipHeight = tip.Position.Y;

        Listen<GameEvents.PromptShowTip>(e => OnShowTip(e.text));
        Listen<GameEvents.CloseTip>(_ => OnCloseTip());
        Listen<GameEvents.FlyUserResourceAnim>(e => FlyResource(e.itemId, e.count, e.curveType, e.fromPos, e.onFinish, e.isReverse));
        Listen<GameEvents.ScreenFade>(e => ScreenFade(e.fadeType, e.onFadeInFinish, e.onFadeOutFinish));
        DefineProperty(() => GameEvents.ScreenFadeState.Create(_hasScreenFade));
    }

    // ---- the floating tip

    void OnShowTip(string text)
    {
        Tween.Kill(TipSequence, complete: true);
        ShowTip(text);
    }

    void OnCloseTip()
    {
        Tween.Kill(TipSequence);
        tip.SetActive(false);
        ReleaseIntro();
    }

    /// <summary>The tutorial waits while a tip is read.</summary>
    void ReleaseIntro()
    {
        if (!_holdsIntro) return;
        _holdsIntro = false;
        Send(GameEvents.IntroResume.Create());
    }

    public void ShowTip(string text)
    {
        Log.Info($"ShowTip({text})");
        if (QIntroManager.Instance.IsIntroRunning) return;
        Play("ui_tips");
        Send(GameEvents.IntroPause.Create(false));
        _holdsIntro = true;
        promptTipLabel.Text = text;
        tip.Rotation = 0;
        tip.Scale = Vector2.One;
        tip.Position = new(0, _tipHeight);
        tip.SetActive(true);

        var sequence = new Sequence(this);
        sequence.Call(() => PlayAnimation("form_tips_open"));
        sequence.CallAt(1.5f, () =>
        {
            PlayAnimation("form_tips_close");
            ReleaseIntro();
        });
        sequence.CallAt(2.5f, () => tip.SetActive(false));
        sequence.As(TipSequence);
    }

    // ---- a word in the middle of the screen

    /// <summary>Lets the text of that id pop up for two seconds.</summary>
    public void ShowText(PromptUnit unit)
    {
        Node word = promptLabel.Node;
        QLocalizeLabel.SetText(promptLabel, unit.text);
        word.SetActive(true);
        word.Scale = new(0.5f);
        new Sequence(this).Append(word.ScaleTo(1.2f, 0.3f)).Append(word.ScaleTo(1, 0.1f)).Interval(1.6f).Then(() =>
        {
            word.SetActive(false);
            unit.callback?.Invoke(unit.text);
        });
    }

    public void OnLanguageChange(string lang) => promptLabel.Face = QLocalizationManager.Instance.FontOf(lang);

    // ---- icons that fly

    /// <summary>The frontmost counter on the screen for that kind of item.</summary>
    public QUserResourceTarget? GetTargetByFlyType(QUserData.ItemType type)
    {
        var targets = new List<QUserResourceTarget>();
        QUIManager.Instance.Node.GetAllBelow(targets);
        QUserResourceTarget? found = targets.FindLast(t => t.isTarget && t.CanBeSeen && t.Takes(type));
        // A story that begins just then hides the counters.
        if (found is null) Log.Warning($"No target on the screen for {type}");
        return found;
    }

    Flight FlightOf(QUserData.ItemType type) => type switch
    {
        QUserData.ItemType.COIN => new(coinFlyTemplate, "ui_coin", "ui_coin_fly"),
        QUserData.ItemType.GEM => new(gemFlyTemplate, "ui_gem", "ui_gem_fly"),
        QUserData.ItemType.ENERGY or QUserData.ItemType.UNLIMITED_ENERGY => new(itemFlyTemplate, "ui_energy", "ui_item_fly", 0.5f, true),
        QUserData.ItemType.BEAUTY => new(beatyFlyTemplate, "ui_beauty", "ui_beauty_fly"),
        QUserData.ItemType.TICKET => new(ticketFlyTemplate, "ui_ticket", "ui_ticket_fly"),
        QUserData.ItemType.CHALLENGE_STEP => new(itemFlyTemplate, "ui_weekly_step", "ui_weekly_step_fly", 0.5f, true),
        _ => new(itemFlyTemplate, "ui_booster", "ui_item_fly", 0.5f, true),
    };

    /// <summary>Lets an icon fly from a place on the screen to its counter, or back. Without a counter it is over at once.</summary>
    public void FlyResource(int itemId, int count, FlyCurveType curveType, Vector2 fromPos, Action? onFinish, bool isReverse)
    {
        QTableItem.Entry? row = QTableManager.Instance.GetItemByID(itemId);
        QUserData.ItemType type = row is null ? default : QUserDataUtils.GetSubType(row);
        bool fillsEnergy = type == QUserData.ItemType.BOOSTER && row!.TypeParam == "fill_energy";
        QUserResourceTarget? target = row is null ? null : GetTargetByFlyType(fillsEnergy ? QUserData.ItemType.ENERGY : type);
        if (target is null)
        {
            onFinish?.Invoke();
            return;
        }

        Flight flight = FlightOf(type);
        QFlyResIcon icon = flight.Icon.Node.Copy<QFlyResIcon>();
        icon.Node.SetActive(true);
        icon.Init(row, count);
        Vector2 counter = target.GetFlyTarget().WorldPosition;
        if (fromPos == default) fromPos = World.Root.Size / 2; // the default means the middle of the screen
        (Vector2 from, Vector2 to) = isReverse ? (counter, fromPos) : (fromPos, counter);
        icon.Node.WorldPosition = from;

        var sequence = new Sequence(this);
        sequence.As(FlySequence);
        sequence.Call(() =>
        {
            Play(flight.Sound);
            icon.PlayAnimation("fx_add_coin_appear");
        });
        sequence.CallAt(0.5f, () => Play(flight.FlySound));
        sequence.Insert(0.5f, curveType == FlyCurveType.Line
            ? icon.Node.MoveWorldTo(to, 0.7f, Ease.InSine)
            : icon.Node.MoveWorldAlong(Bow(from, to, isReverse), 0.7f, Ease.InSine, smooth: false));
        sequence.Insert(0.5f, icon.Node.ScaleTo(flight.EndScale, 0.7f, Ease.InSine));
        sequence.CallAt(1.2f, () =>
        {
            Play(flight.Sound);
            if (type == QUserData.ItemType.BEAUTY) icon.PlayAnimation("Fx_meili_disappear");
            else if (target.IsAlive) target.PlayAddEffect(to);
        });
        if (type != QUserData.ItemType.BEAUTY)
        {
            // The flying icon merges into the counter's own icon.
            float seconds = flight.Vanishes ? 0.1f : 0.3f;
            sequence.Insert(1.2f, icon.Node.ScaleTo(flight.EndScale * 0.6f, seconds));
            sequence.Insert(1.2f, icon.Node.FadeTo(0, seconds));
        }
        sequence.CallAt(1.3f, () =>
        {
            if (flight.Vanishes) icon.Node.SetActive(false);
            onFinish?.Invoke();
        });
        sequence.CallAt(1.8f, () => icon.Node.Destroy());
    }

    /// <summary>A curve that leaves the straight line by a fifth of its length.</summary>
    public static Vector2[] Bow(Vector2 from, Vector2 to, bool isReverse)
    {
        Vector2 way = to - from;
        float side = (way.X * way.Y > 0 ? -1 : 1) * (isReverse ? -1 : 1);
        Vector2 control = from + way / 2 + new Vector2(-way.Y, way.X) * side * 0.2f;
        var points = new Vector2[11];
        for (int i = 0; i < points.Length; i++)
        {
            float u = i * 0.1f;
            points[i] = (1 - u) * (1 - u) * from + 2 * u * (1 - u) * control + u * u * to;
        }
        return points;
    }

    // ---- transitions

    public ScreenFadeConfig GetScreenFadeCfg(ScreenFadeType type) => Array.Find(screenFadeCfgs, c => c.type == type) ?? screenFadeCfgs[0];

    /// <summary>
    /// Covers the screen and calls <paramref name="onFadeInFinish"/>, which gets an action that uncovers it again. An exception uncovers it
    /// too.
    /// </summary>
    public void ScreenFade(ScreenFadeType type, Action<Action>? onFadeInFinish, Action? onFadeOutFinish)
    {
        ScreenFadeConfig cfg = GetScreenFadeCfg(type);
        Node cover = Templates.Make(cfg.dialog, Node);
        cover.Name = type.ToString();
        QComponentBase screen = cover.Get<QComponentBase>() ?? cover.Add<QScreenFade>();
        Play(cfg.sound);
        SetScreenFade(true);
        screen.PlayAnimation(cfg.fadeInAnim, () =>
        {
            bool goesOn = false;
            try
            {
                if (onFadeInFinish is null) Proceed();
                else onFadeInFinish(Proceed);
            }
            catch (Exception e)
            {
                // The screen must not stay covered.
                Log.Exception(e);
                Proceed();
            }

            void Proceed()
            {
                if (goesOn) return;
                goesOn = true;
                screen.Delay(0.5f, () => QUIManager.Instance.WhenSeenWhole(Uncover));
            }

            void Uncover()
            {
                Play(cfg.sound);
                screen.PlayAnimation(cfg.fadeOutAnim, () =>
                {
                    cover.Destroy();
                    try { onFadeOutFinish?.Invoke(); }
                    finally { SetScreenFade(false); }
                });
            }
        });
    }

    void SetScreenFade(bool showing)
    {
        _hasScreenFade = showing;
        NotifyProperty<GameEvents.ScreenFadeState>();
    }

    void Play(string sound)
    {
        if (sound.Length > 0) Send(GameEvents.PlaySound.Create(sound, 1, null, false));
    }
}

/// <summary>The cover of a transition.</summary>
public sealed class QScreenFade : QComponentBase;
