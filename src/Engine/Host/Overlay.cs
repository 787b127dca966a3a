using System.Globalization;
using System.Text;

namespace FernWick.Engine;

/// <summary>Figures for developers in the upper left corner: frame time, draw calls, memory, and the node under the pointer.</summary>
public sealed class Overlay : Component
{
    const float Interval = 0.25f;

    readonly StringBuilder _text = new();
    Label _label = null!;
    GameWindow _window = null!;
    float _left;
    double _longest, _sum;
    int _frames;
    long _allocated;
    bool _isFresh = true;

    internal static Overlay Show(World world, GameWindow window)
    {
        var node = new Node("Overlay", world.Kept)
        {
            AnchorMin = new(0, 1),
            AnchorMax = new(0, 1),
            Pivot = new(0, 1),
            Position = new(12, -12),
            Size = new(880, 240),
            SortingLayer = SortingLayer.UI,
            SortingOrder = int.MaxValue,
            Touchable = false,
        };
        node.Add<Image>().Color = Color.Black.WithAlpha(0.7f);
        Label label = new Node("Text", node).Stretch(16, 12, 16, 12).Add<Label>();
        label.Style = "label";
        label.FontSize = 20;
        label.Color = Color.White;
        label.Align = TextAlign.Left;
        label.Place = TextPlace.Top;
        label.Tags = false;
        return node.Add(new Overlay { _label = label, _window = window });
    }

    public override void LateUpdate(float dt)
    {
        if (_isFresh)
        {
            // The frame that drew the overlay's own new text doesn't count.
            (_isFresh, _allocated) = (false, GC.GetAllocatedBytesForCurrentThread());
            return;
        }
        _frames++;
        _sum += _window.FrameTime;
        _longest = Math.Max(_longest, _window.FrameTime);
        _left -= World.Time.RealDelta;
        if (_left > 0) return;

        long allocated = GC.GetAllocatedBytesForCurrentThread() - _allocated;
        Graphic? hit = World.Get<DrawOrder>().TopmostAt(World.Get<InputState>().Position);
        _text.Clear();
        _text.Append(CultureInfo.InvariantCulture,
            $"{_sum / _frames * 1000:0.0} ms a frame, longest {_longest * 1000:0.0} ms, {_frames / Interval:0} a second\n");
        _text.Append(CultureInfo.InvariantCulture, $"{_window.DrawCalls} draw calls, {World.Get<DrawOrder>().Graphics.Count} graphics\n");
        _text.Append(CultureInfo.InvariantCulture,
            $"{allocated / _frames} bytes allocated a frame, {GC.GetTotalMemory(false) >> 20} MB in use\n");
        _text.Append(hit is null ? "nothing under the pointer" : hit.Node.Path);
        _window.Describe(_text.Append('\n'));
        _label.Text = _text.ToString();
        _frames = 0;
        _sum = 0;
        _longest = 0;
        _left = Interval;
        _isFresh = true;
    }
}
