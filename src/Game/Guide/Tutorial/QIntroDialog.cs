using System.Collections;
using GameEvents;
using static FernWick.Game.QIntroBase;

namespace FernWick.Game;

/// <summary>What a lesson says and points with: a box whose message is typed out, and a hand.</summary>
public sealed class QIntroDialog : QComponentBase, IDragTarget
{
    const float SecondsPerLetter = 0.015f;

    static readonly Vector2 FlipX = new(-1, 1), FlipNormal = Vector2.One;

    /// <summary>By <see cref="HandAnim"/>.</summary>
    static readonly string[] HandClips =
        ["hand_move", "hand_move", "hand_move_L", "hand_move_R", "hand_move_up", "hand_move_down", "hand_double_tap"];

    /// <summary>One look of the box. The looks stand in the order of <see cref="GuideTheme"/>.</summary>
    public sealed class ThemeUI
    {
        public Node root = null!;
        public Label? title;
        public Label msg = null!;
        public Node? tapContinue, arrow;
    }

    public ThemeUI[] themeUIs = [];
    public Node guideNode = null!, guideContent = null!, hand = null!, handRoot = null!;
    public Animator anmAvatar = null!;

    int activeThemeIndex;
    string _msgString = "";
    Routine? _currentAnim;
    bool _tapToContinue;
    Vector2 _handOffset;

    /// <summary>The name of the step that owns the layer.</summary>
    public string BindIntro { get; set; } = "";

    ThemeUI Active => themeUIs[activeThemeIndex];

    public void SetShown(bool shown)
    {
        guideNode.SetActive(shown);
        handRoot.SetActive(shown);
        hand.SetActive(shown);
    }

    public void OnClick() => Send(IntroClickTarget.Create([BindIntro], true));

    // ---- a drag over the board

    bool IDragTarget.WantsDrag(Vector2 direction) => QIntroMask.Board is not null;

    /// <summary>For the lesson a drag is a click. If that has ended it, the player's move goes on.</summary>
    void IDragTarget.OnDragBegan(Pointer pointer)
    {
        Get<Button>()!.Click();
        if (!Node.IsActive) QIntroMask.Board?.input.TakeOver(pointer.PressPosition);
    }

    void IDragTarget.OnDragged(Pointer pointer) { }
    void IDragTarget.OnDragEnded(Pointer pointer) { }

    // ---- the box

    public void SetGuideTheme(GuideTheme theme)
    {
        for (int i = 0; i < themeUIs.Length; i++) themeUIs[i].root.SetActive(i == (int)theme);
        if ((int)theme < themeUIs.Length) activeThemeIndex = (int)theme;
    }

    public void SetMsg(string tid, bool tapToContinue)
    {
        _msgString = QLocalizationManager.Instance.Translate(tid);
        _tapToContinue = tapToContinue;
        _currentAnim?.Stop();
        SetTapToContinueVisibility(false);
        _currentAnim = StartRoutine(Type());
    }

    IEnumerator Type()
    {
        int shown = -1;
        for (float seconds = 0; seconds < _msgString.Length * SecondsPerLetter; seconds += World.Time.Delta)
        {
            int letters = (int)(seconds / SecondsPerLetter);
            if (letters != shown) Active.msg.Text = GameUtils.TypeOut(_msgString, letters);
            shown = letters;
            yield return null;
        }
        ShowWholeMessage();
    }

    /// <summary>False when the whole message was there already.</summary>
    public bool TryFinishMsgAnim()
    {
        if (_currentAnim is null) return false;
        _currentAnim.Stop();
        ShowWholeMessage();
        return true;
    }

    void ShowWholeMessage()
    {
        _currentAnim = null;
        Active.msg.Text = _msgString;
        SetTapToContinueVisibility(_tapToContinue);
    }

    public void SetTapToContinueVisibility(bool visible) => Active.tapContinue?.SetActive(visible);

    /// <summary>On the right side the box is mirrored, and its text is mirrored back.</summary>
    public void SetGuideSideAndPovit(GuideSide side, Vector2 pivot)
    {
        Vector2 scale = side == GuideSide.RIGHT ? FlipX : FlipNormal;
        guideContent.Scale = Active.msg.Node.Scale = scale;
        Active.tapContinue?.Scale = scale;
        guideContent.Pivot = side == GuideSide.RIGHT ? new(1 - pivot.X, pivot.Y) : pivot;
    }

    /// <param name="position">In parts of the screen, from its middle.</param>
    public void SetGuideOffset(Vector2 position) => guideNode.AnchorMin = guideNode.AnchorMax = new Vector2(0.5f) + position;

    public void SetArrowOffset(float x) => Active.arrow?.Position = Active.arrow.Position with { X = x };
    public void UpdateArrow(bool show) => Active.arrow?.SetActive(show);

    // ---- the hand

    public void UpdateHand(bool show, float rotation, Vector2 position, HandAnim handAnim)
    {
        anmAvatar.Play("form_slow_appear");
        handRoot.SetActive(show);
        if (!show) return;
        handRoot.Rotation = rotation;
        _handOffset = position;
        Animator mover = hand.Get<Animator>()!;
        mover.Play("hand_move_default");
        if (HandClips.ElementAtOrDefault((int)handAnim) is { } clip) Delay(0, () => mover.Play(clip));
    }

    /// <summary>On the board the hand starts from the first cell, and is as large as the cells are.</summary>
    public override void LateUpdate(float dt)
    {
        const float CellOfClips = 100;
        QIntroMask mask = Get<QIntroMask>()!;
        bool isOnBoard = mask.MaskArea is null && mask.CoordAreas.Count > 0;
        Rect aim = isOnBoard ? mask.GetCanvasRectOfCoords(mask.CoordAreas[0]) : mask.GetCanvasRect();
        handRoot.LocalPosition = aim.Center + _handOffset;
        handRoot.Scale = new(isOnBoard ? aim.Width / mask.CoordAreas[0].width / CellOfClips : 1);
    }
}
