using System.Globalization;
using static FernWick.Game.QGestureRecognizer2d;

namespace FernWick.Game.Tests;

/// <summary>What the board makes of a touch.</summary>
public sealed class GestureTests
{
    readonly World _world = GameContent.CreateBareWorld();
    readonly List<string> _heard = [];

    [Theory] // touches: where each begins and ends on a line, in pixels; "@" moves on to that time in seconds
    [InlineData("100-125", "TAP 100")]
    [InlineData("100-131", "DRAG 100")]
    // exactly as far as a tap may go and a drag must
    [InlineData("100-130", "DRAG 100, TAP 100")]
    [InlineData("100-100 @0.4 110-110", "TAP 100, TAP 110, DOUBLE_TAP 110")]
    [InlineData("100-100 @0.6 100-100 @0.8 100-100", "TAP 100, TAP 100, TAP 100, DOUBLE_TAP 100")]  // the second begins anew
    [InlineData("100-100 @0.4 150-150 @0.6 150-150", "TAP 100, TAP 150, TAP 150")]                  // the second one is used up elsewhere
    public void Recognises(string touches, string expected)
    {
        QGestureRecognizer2d[] gestures = [.. ((GestureType[])[GestureType.TAP, GestureType.DOUBLE_TAP, GestureType.DRAG])
            .Select(type => CreateGesture(type, (kind, from, _) => _heard.Add($"{kind} {from.X}"))!)];
        _world.Step(0.02);
        double start = _world.Time.Total;
        foreach (string touch in touches.Split(' '))
        {
            if (touch[0] == '@')
            {
                double time = start + double.Parse(touch[1..], CultureInfo.InvariantCulture);
                while (_world.Time.Total < time) _world.Step(0.02);
                continue;
            }
            Vector2[] places = [.. touch.Split('-').Select(x => new Vector2(int.Parse(x), 50))];
            foreach (QGestureRecognizer2d gesture in gestures) gesture.OnTouchBegin(places[0]);
            foreach (QGestureRecognizer2d gesture in gestures) gesture.OnTouchMoved(places[1]);
            foreach (QGestureRecognizer2d gesture in gestures) gesture.OnTouchEnd(places[1]);
        }
        Assert.Equal(expected, string.Join(", ", _heard));
    }
}
