using GameEvents;
using static FernWick.Game.QMenuButtonManager.MenuButtonId;

namespace FernWick.Game.Tests;

/// <summary>Tips, covers, waits, messages and marks.</summary>
public sealed class PromptTests : IDisposable
{
    readonly TestGame _game = new();
    readonly QCommonPromptLayer _layer;

    public PromptTests() => _layer = _game.Find<QCommonPromptLayer>()!;

    public void Dispose() => _game.Dispose();

    void Wait(double seconds) => _game.World.StepUntil(() => false, seconds, 0.02);

    [Fact]
    public void A_tip_holds_the_tutorial_until_it_goes()
    {
        var heard = new List<string>();
        QEventManager.Instance.Listen<IntroPause>(_ => heard.Add("pause"));
        QEventManager.Instance.Listen<IntroResume>(_ => heard.Add("resume"));
        _game.Send(PromptShowTip.Create("first"));
        Wait(1);
        _game.Send(PromptShowTip.Create("second"));
        Wait(1.4);
        Assert.Equal(["pause", "resume", "pause"], heard);
        Assert.Equal(("second", true), (_layer.promptTipLabel.Text, _layer.tip.ActiveSelf));
        _game.Send(CloseTip.Create());
        Assert.Equal(["pause", "resume", "pause", "resume"], heard);
        Wait(2);
        Assert.Equal((4, false), (heard.Count, _layer.tip.ActiveSelf));
    }

    [Theory]
    [InlineData(QCommonPromptLayer.ScreenFadeType.WHITE_FADE)]
    [InlineData(QCommonPromptLayer.ScreenFadeType.CURTAIN_FADE)]
    public void A_cover_goes_also_when_the_work_behind_it_fails(QCommonPromptLayer.ScreenFadeType type)
    {
        _game.ExpectError("the curtain");
        var states = new List<bool>();
        QEventManager.Instance.Listen<ScreenFadeState>(state => states.Add(state.hasScreenFade));
        bool isOver = false;
        Button below = new Node("below", QUIManager.Instance.contentTrans) { Size = new(400, 200), Position = new(960, 540) }.Add<Button>();
        below.Node.Add<Image>();
        int clicks = 0;
        below.Clicked += () => clicks++;

        Wait(0.1);
        Click(below);
        _game.Send(ScreenFade.Create(type, _ => throw new InvalidOperationException("behind the curtain"), () =>
        {
            isOver = true;
            throw new InvalidOperationException("after the curtain");
        }));
        Wait(0.1);
        Click(below);
        _game.Run("key Escape");
        Assert.Equal((1, true), (clicks, _game.Top is QMainDialog));
        Assert.True(_game.World.StepUntil(() => isOver, 5));
        Assert.Equal([false, true, false], states);
        Click(below);
        Assert.Equal(2, clicks);
    }

    void Click(Button button)
    {
        var input = _game.World.Get<InputState>();
        input.Move(button.Node.WorldRect.Center);
        input.Press();
        input.Release();
    }

    [Fact]
    public void Waits_can_be_nested()
    {
        Node Cover() => QUIManager.Instance.Node.GetBelow<QMainWaitingDialog>(inactiveToo: true)!.Node;
        float Darkness() => Cover().Get<QMainWaitingDialog>()!.Dim.Alpha;
        QMainWaitingDialog.ShowWaiting(isDark: false);
        Assert.InRange(Darkness(), 0, 0.1f);
        QMainWaitingDialog.ShowWaiting("TID_UI_OK");
        QMainWaitingDialog.ShowWaiting(isDark: false);
        QMainWaitingDialog.HideWaiting();
        QMainWaitingDialog.HideWaiting();
        Assert.Equal((true, 1), (Cover().ActiveSelf, Darkness()));
        QMainWaitingDialog.HideWaiting();
        QMainWaitingDialog.HideWaiting();
        Assert.Equal((false, 0), (Cover().Touchable, QMainWaitingDialog.waitingDepth));
        Wait(0.5);
        Assert.False(Cover().ActiveSelf);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void The_back_key_answers_a_message_with_its_cross(bool isTwoButton, bool isDisabled)
    {
        var answers = new List<int>();
        QCommonMessageDialog message = QCommonMessageDialog.Show(isTwoButton, answers.Add);
        if (isDisabled) message.DisableBackKey();
        Wait(0.5);
        QUIManager.Instance.OnBackKey();
        QUIManager.Instance.OnBackKey();
        message.OnButton(0);
        Assert.Equal([isDisabled ? 0 : QCommonMessageDialog.CLOSE_INDEX], answers);
    }

    [Fact]
    public void What_a_picture_message_leads_to_waits_until_it_has_gone()
    {
        bool isDone = false;
        QCommonMessageImageDialog message = QCommonMessageImageDialog.Show().SetTitle("").SetDesc("TID_UI_OK")
            .SetDoneAction(() => isDone = true);
        Wait(0.5);
        message.OnDone();
        message.OnDone();
        Assert.False(isDone);
        Wait(0.5);
        Assert.True(isDone && !message.IsAlive);
    }

    [Fact]
    public void The_menu_is_marked_while_anything_in_it_is()
    {
        QMenuButtonManager menu = QMenuButtonManager.Instance;
        menu.SetNotify(MAIL, false);                        // the welcome mail has marked it
        menu.SetNotify(SEVEN_DAYS, true);
        Assert.False(menu.menuNotify);
        menu.SetNotify(MAIL, true);
        menu.mainMenuRedPoint = new Node("mark", active: false);
        Assert.True(menu.mainMenuRedPoint.ActiveSelf);      // the home came later
        menu.SetNotify(MAIL, false);
        Assert.True(menu.menuNotify);
        menu.SetNotify(SEVEN_DAYS, false);
        Assert.False(menu.menuNotify || menu.mainMenuRedPoint.ActiveSelf);
    }
}
