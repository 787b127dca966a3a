namespace FernWick.Game.Tests;

public sealed class EventBusTests
{
    sealed class Rung : QGameEventBase<Rung>
    {
        public int Times;
        protected internal override void Reset() => Times = 0;
        public static Rung Create(int times) { Rung e = Create(); e.Times = times; return e; }
    }

    sealed class Knocked : QGameEventBase<Knocked>;

    readonly World _world = new(new SetClock());
    readonly QEventManager _bus = QEventManager.Instance;
    readonly List<string> _heard = [];

    string Heard()
    {
        string text = string.Join(" ", _heard);
        _heard.Clear();
        return text;
    }

    [Fact]
    public void Calls_the_newest_listener_first_and_goes_on_after_one_that_throws()
    {
        var log = new List<string>();
        void Note(string text, string stack, LogKind kind) { if (text.Contains("listener: Rung")) log.Add($"{kind} {text}"); }
        _bus.Listen<Rung>(e => _heard.Add($"a{e.Times}"));
        _bus.Listen<Rung>(_ => throw new InvalidOperationException("the middle one"));
        _bus.Listen<Rung>(e => _heard.Add($"c{e.Times}"));

        Log.Written += Note;
        _bus.Send(Rung.Create(3));
        Log.Written -= Note;

        Assert.Equal("c3 a3", Heard());
        Assert.Equal(["Error Exception in listener: Rung"], log);
    }

    [Fact]
    public void Listeners_may_come_and_go_while_an_event_is_sent()
    {
        QEventListener? first = null;
        first = _bus.Listen<Rung>(_ => _heard.Add("first"));
        bool done = false;
        _bus.Listen<Rung>(_ =>
        {
            _heard.Add("second");
            if (done) return;
            done = true;
            _bus.RemoveListener(first);
            _bus.Listen<Rung>(_ => _heard.Add("new"));
            _bus.Send(Rung.Create(0));
            _heard.Add("|");
        });

        _bus.Send(Rung.Create(0));
        Assert.Equal("second new second |", Heard()); // the inner send knows the new one, neither knows the first
        _bus.Send(Rung.Create(0));
        Assert.Equal("new second", Heard());
    }

    [Fact]
    public void A_property_reaches_each_new_listener_and_after_a_change_all()
    {
        int value = 1;
        QGameEventComponent owner = QGameEventComponent.Create(new Node("owner"));
        _bus.Listen<Rung>(e => _heard.Add($"old{e.Times}"));
        owner.DefineProperty<Rung>(() => Rung.Create(value));
        Assert.Equal("old1", Heard());

        owner.DefineProperty<Rung>(() => Rung.Create(value + 1));
        Assert.Equal("old2", Heard());

        _bus.Listen<Rung>(e => _heard.Add($"new{e.Times}"));
        Assert.Equal("new2 new1", Heard()); // the newest provider first, and nobody else hears it

        value = 7;
        owner.NotifyProperty<Rung>();
        Assert.Equal("new8 old8 new7 old7", Heard());
    }

    [Fact]
    public void Listeners_end_with_their_object_even_one_that_was_never_active()
    {
        var sleeping = new Node("sleeping", active: false);
        var awake = new Node("awake");
        QGameEventComponent.Create(sleeping).Listen<Rung>(_ => _heard.Add("sleeping"));
        QGameEventComponent.Create(awake).Listen<Rung>(_ => _heard.Add("awake"));
        _bus.Send(Rung.Create(0));
        Assert.Equal("awake sleeping", Heard());

        sleeping.Destroy();
        awake.Destroy();
        _bus.Send(Rung.Create(0));
        _world.Step(0.1);
        _bus.Send(Rung.Create(0));
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_sent_event_comes_back_empty_and_one_in_use_is_never_handed_out()
    {
        Rung sent = Rung.Create(5);
        Rung other = Rung.Create(6);
        Assert.NotSame(sent, other);
        _bus.Send(sent);
        Assert.Same(sent, Rung.Create());
        Assert.Equal(0, sent.Times);
    }

    [Fact]
    public void Sending_to_ten_listeners_allocates_nothing()
    {
        long sum = 0;
        for (int i = 0; i < 10; i++) QGameEventComponent.Create(new Node("listener")).Listen<Rung>(e => sum += e.Times);
        QGameEventComponent sender = QGameEventComponent.Create(new Node("sender"));
        for (int i = 0; i < 100; i++) sender.Send(Rung.Create(1));

        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 1000; i++) sender.Send(Rung.Create(1));
        }));
        Assert.Equal(51_000, sum);
    }

    [Fact]
    public void A_type_sent_without_object_reaches_its_listeners_with_null()
    {
        _bus.Listen<Knocked>(e => _heard.Add(e is null ? "null" : "object"));
        _bus.Send<Knocked>();
        _bus.Send(Knocked.Create());
        _bus.Send(null);
        Assert.Equal("null object", Heard());
    }
}
