namespace FernWick.Tools;

/// <summary>Simulates a player's finger: it presses only what can be seen and reached.</summary>
/// <param name="passFrame">Lets the game go on for one frame.</param>
/// <param name="random">With it, it now and then presses twice, as impatient people do.</param>
public sealed class Finger(World world, Action passFrame, Random? random = null)
{
    const double Impatience = 0.15;

    /// <summary>Where a button is tried, as parts of its size: something may lie over its middle.</summary>
    static readonly Vector2[] Spots = [new(0.5f, 0.5f), new(0.2f, 0.5f), new(0.8f, 0.5f), new(0.5f, 0.2f), new(0.5f, 0.8f)];

    readonly InputState _input = world.Get<InputState>();

    /// <summary>Clicks the button of that node; false when it can't be reached.</summary>
    public bool Press(Node? button)
    {
        if (FindSpot(button) is not { } spot) return false;
        Click(spot);
        if (random?.NextDouble() < Impatience) Click(spot);
        return true;
    }

    public bool CanPress(Node? button) => FindSpot(button) is not null;

    public void Click(Vector2 spot)
    {
        _input.Move(spot);
        _input.Press();
        passFrame();
        _input.Release();
        passFrame();
    }

    public void PressBack()
    {
        _input.KeyDown(Key.Escape);
        passFrame();
        _input.KeyUp(Key.Escape);
        passFrame();
    }

    public void Drag(Vector2 from, Vector2 to)
    {
        _input.Move(from);
        _input.Press();
        passFrame();
        _input.Move((from + to) / 2);
        passFrame();
        _input.Move(to);
        passFrame();
        _input.Release();
        passFrame();
    }

    /// <summary>Where the button of that node can be pressed; null when it can't be.</summary>
    public Vector2? FindSpot(Node? button)
    {
        if (button is not { IsAlive: true, IsActive: true } || button.Get<Button>() is not { IsActive: true }) return null;
        Rect rect = button.WorldRect, screen = world.Root.WorldRect;
        foreach (Vector2 spot in Spots)
        {
            Vector2 place = rect.Min + (rect.Max - rect.Min) * spot;
            if (screen.Contains(place) && ButtonAt(place) == button) return place;
        }
        return null;
    }

    Node? ButtonAt(Vector2 place)
    {
        Node? node = world.Get<DrawOrder>().TopmostAt(place)?.Node;
        while (node is not null && node.Get<Button>() is null) node = node.Parent;
        return node;
    }
}
