/*
 * Checks the notices that the game logic shows to a player who is offline or logged in elsewhere.
 * The constructor builds a bare world whose network is always down, adds the two logics and
 * records what they send in _heard. The tests send a question or a conflict, step the world until
 * the dialog is up, and answer it with Press.
 */
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class GameLogicTests
{
    readonly World _world = GameContent.CreateBareWorld();
    readonly List<string> _heard = [];
    readonly QGameEventComponent _events;

    public GameLogicTests()
    {
        _world.Provide(GameContent.Files);
        _world.Provide<ITextIds>(new TextIds());
        _world.Provide(new GameSettings { MainServers = ["https://example.org"] });
        _world.Provide(new Platform { Network = () => false });
        QGameRuntime.Instance.Node.SetActive(false); // its start would load everything
        new Node("logic").Add<QGameLogic>();
        new Node("account").Add<QAccountLogic>();
        _events = QGameEventComponent.Create(new Node("ear"));
        _events.Listen<ProcessConflict>(_ => _heard.Add("conflict"));
        _events.Listen<StartLogin>(_ => _heard.Add("login"));
    }

    /// <summary>
    /// Null when nothing, or another kind of dialog, is on top; Press therefore needs a notice to
    /// be open already.
    /// </summary>
    static QCommonMessageDialog? Message => QUIManager.Instance.GetTop() as QCommonMessageDialog;

    void Press()
    {
        Message!.buttonOne.GetBelow<Button>()!.Click();
        // Sixty steps of 0.02 make 1.2 seconds, enough for the pressed notice to go and the one
        // below to become the top.
        for (int i = 0; i < 60; i++) _world.Step(0.02);
    }

    [Fact]
    public void Offline_each_question_gets_its_own_answer_after_its_notice()
    {
        _events.Send(CheckUserOffline.Create(isOnline => _heard.Add($"first {isOnline}")));
        _events.Send(CheckUserOffline.Create(isOnline => _heard.Add($"second {isOnline}")));
        Assert.Empty(_heard);
        _world.Step(0.02);
        Press();
        Press();
        // The later question's notice lies on top and is pressed first, so the answers come in
        // reverse order.
        Assert.Equal(["second False", "first False"], _heard);
    }

    [Fact]
    public void Logged_in_elsewhere_only_the_button_leads_on()
    {
        _events.Send(ShowUserConflict.Create());
        for (int i = 0; i < 60; i++) _world.Step(0.02);
        // Escape must neither answer the notice nor close it: _heard stays empty and Press still
        // finds the dialog.
        _world.Get<InputState>().KeyDown(Key.Escape);
        for (int i = 0; i < 60; i++) _world.Step(0.02);
        Assert.Empty(_heard);
        Press();
        Assert.Equal(["conflict", "login"], _heard);
        Assert.Null(Message);
    }
}
