using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game.Tests;

/// <summary>Counters of what the player owns, and the icons that fly to them.</summary>
public sealed class CounterTests : IDisposable
{
    readonly TestGame _game = new();
    readonly Label _first, _second;

    public CounterTests()
    {
        _game.Record.ModifyCoins(250 - (int)_game.Record.GetCoins());
        _first = MakeCounter();
        _second = MakeCounter();
        _game.World.Step(0.02);
    }

    public void Dispose() => _game.Dispose();

    static Label MakeCounter(long? initValue = null)
    {
        Label label = new Node("coins", QUIManager.Instance.contentTrans).Add<Label>();
        var counter = label.Node.Add<QUserCoinLabel>();
        if (initValue is { } value) counter.SetInitValue(value);
        return label;
    }

    void Wait(double seconds) => _game.World.StepUntil(() => false, seconds, 0.02);

    [Fact]
    public void They_hold_the_old_number_and_then_count()
    {
        Assert.Equal("250", _first.Text);
        _game.Send(UserResSyncPause.Create(ItemType.COIN));
        _game.Record.ModifyCoins(50);
        Wait(1);
        Assert.Equal("250", _first.Text);

        _game.Send(UserResSyncAnim.Create<LabelUpdateAnimCommon>(ItemType.COIN, true));
        Wait(0.1);
        Assert.InRange(int.Parse(_first.Text), 251, 299);
        Assert.Equal(_first.Text, _second.Text);
        Wait(0.15);
        Assert.Equal(("300", "300"), (_first.Text, _second.Text));
    }

    [Fact]
    public void A_payment_counts_down_and_is_not_taken_for_a_landed_flight()
    {
        int landings = 0;
        QGameEventComponent.Create(_first.Node).Listen<UserResSyncAnim>(_ => landings++);
        _game.Send(UserCheckAndCostItem.Create(ItemType.COIN, 200, _ => { }, "test"));
        Wait(0.1);
        Assert.InRange(int.Parse(_first.Text), 51, 249);
        Wait(0.2);
        Assert.Equal(("50", 0), (_first.Text, landings));
    }

    [Fact]
    public void A_win_is_counted_up_from_what_the_player_had()
    {
        Label label = MakeCounter(initValue: 50);
        List<int> shown = [];
        for (int frame = 0; frame < 40; frame++)
        {
            if (frame == 20) _game.Send(UserResSyncAnim.Create<LabelUpdateAnimCommon>(ItemType.COIN, true));
            _game.World.Step(0.02);
            shown.Add(int.Parse(label.Text));
        }
        Assert.Equal(Enumerable.Repeat(50, 20), shown.Take(20));
        Assert.Equal(shown.Order(), shown);
        Assert.Equal(250, shown[^1]);
    }

    [Fact]
    public void A_later_change_wins_over_one_that_still_counts()
    {
        _game.Send(UserResSyncAnim.Create<LabelUpdateAnimCommon>(ItemType.COIN, false));
        _game.Record.ModifyCoins(100);
        Wait(0.1);
        _game.Record.ModifyCoins(-30);
        Wait(0.5);
        Assert.Equal("320", _first.Text);
    }

    [Fact]
    public void A_gift_is_owned_at_once_and_shown_when_it_arrives()
    {
        _game.Send(UserAddItemWithAnim.Create(ItemType.COIN, 20, "test", new(300, 300)));
        Assert.Equal(270, _game.Record.GetCoins());
        Wait(1);
        Assert.Equal("250", _first.Text);
        Wait(1);
        Assert.Equal("270", _first.Text);
    }

    [Fact]
    public void The_end_of_unlimited_energy_comes_nearer_after_a_gift_of_energy_that_is_full()
    {
        _game.Record.energyData.IncreaseUnlimitedTimeStamp(600);
        _game.Wait(2).Send(UserAddItemWithAnim.Create(ItemType.ENERGY, 5, "test", new(300, 300))).Wait(3);
        Assert.Equal("00 : 09", _game.Text("cdValue"));
        Assert.Equal("00 : 03", _game.PassHours(0.1).Text("cdValue"));
    }

    [Fact]
    public void The_home_has_a_place_for_every_gift()
    {
        QCommonPromptLayer layer = _game.Find<QCommonPromptLayer>()!;
        ItemType[] gifts = [.. _game.Tables.GetItem().entries.Select(QUserDataUtils.GetSubType).Distinct()
            .Except([ItemType.TICKET, ItemType.CHALLENGE_STEP, ItemType.INVALID])]; // those belong to the weekly challenge
        Assert.True(gifts.Length > 5);
        Assert.All(gifts, type => Assert.NotNull(layer.GetTargetByFlyType(type)));
    }

    [Fact]
    public void Icons_pass_over_the_counter_of_a_covered_panel()
    {
        var prompts = QUIManager.LoadTemplateToFront("Dialogs/Common_Prompt_Layer")!.Get<QCommonPromptLayer>()!;
        QCommonMessageDialog.Show(false, null);
        QGameDialogBase panel = QCommonMessageDialog.Show(false, null);
        _second.Node.SetParent(panel.Node);
        _first.Node.MoveToBack();
        Assert.Same(_second.Node, prompts.GetTargetByFlyType(ItemType.COIN)!.Node);
        QCommonMessageDialog.Show(false, null);
        Assert.Same(_first.Node, prompts.GetTargetByFlyType(ItemType.COIN)!.Node);
    }

    [Theory]
    [InlineData(0, 0, 10, 10, false)]
    [InlineData(10, 10, 0, 0, true)]    // back along the same curve
    public void Icons_fly_in_a_bow(float fromX, float fromY, float toX, float toY, bool isReverse)
    {
        Vector2 middle = QCommonPromptLayer.Bow(new(fromX, fromY), new(toX, toY), isReverse)[5];
        Assert.Equal((6, 4), (MathF.Round(middle.X, 3), MathF.Round(middle.Y, 3)));     // the control point is 7, 3
    }

    [Theory]
    [InlineData(NumberAnim.IncType.TIME, 3725, "1H 2M")]
    [InlineData(NumberAnim.IncType.TIME, 59, "59S")]
    [InlineData(NumberAnim.IncType.TIME, 90000, "1D 1H")]
    [InlineData(NumberAnim.IncType.VALUE, 0, "0")]
    [InlineData(NumberAnim.IncType.VALUEwithMAX, 1200, "1,200 / 99,999")]
    public void A_running_number_is_written_by_its_kind(NumberAnim.IncType type, double value, string text) =>
        Assert.Equal(text, new NumberAnim(type, "###,###", 0, 99999, value).ToString());

    [Fact]
    public void A_running_number_stops_at_its_end_and_tells_it_once()
    {
        int told = 0;
        var number = new NumberAnim(NumberAnim.IncType.VALUE, "F0", 0, 100, 20);
        number.SetReceiver(_ => told++, null);
        number.ChangeTo(250);
        for (int i = 0; i < 200; i++)
        {
            _game.World.Step(0.02);
            number.Tick();
        }
        Assert.Equal((100, 1), (number.Current, told));
    }
}
