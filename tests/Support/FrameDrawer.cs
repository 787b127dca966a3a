namespace FernWick.Support;

/// <summary>Does all that the window does to draw a world, short of the graphics device.</summary>
public sealed class FrameDrawer(World world)
{
    readonly DrawList _list = new(new TextPages());

    /// <summary>Draws a frame and tells how many draw calls it takes.</summary>
    public int Draw()
    {
        Rect view = world.Root.WorldRect;
        _list.Begin(1, view);
        world.Get<DrawOrder>().Draw(_list, view);
        _list.End();
        return _list.Calls.Count;
    }
}
