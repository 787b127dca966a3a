/*
 * Turns the node tree into draw calls, for the window in Draw or for an image in Picture. Both
 * take the same path: Begin empties the shared DrawList, DrawOrder fills it, and Finish sorts it,
 * updates the textures and submits one call for each batch. Since they share that list and
 * Textures.Scale, one pass must be finished before the next begins. Fading groups are passes too,
 * rendered before the window into targets that are kept from frame to frame.
 */
using Microsoft.Xna.Framework.Graphics;
using XnaColor = Microsoft.Xna.Framework.Color;
using XnaMatrix = Microsoft.Xna.Framework.Matrix;
using XnaRectangle = Microsoft.Xna.Framework.Rectangle;

namespace FernWick.Engine;

/// <summary>Draws the world on the graphics device.</summary>
sealed class Canvas : IDisposable
{
    /// <summary>The clear colour; also fills the bars beside a picture that doesn't fill the window.</summary>
    static readonly XnaColor Ground = new(0x24, 0x12, 0x4A);

    /// <summary>Linear filtering with a mipmap bias, so that small pictures are a little sharper than by default.</summary>
    static readonly SamplerState Smooth = new()
    {
        Filter = TextureFilter.Linear,
        AddressU = TextureAddressMode.Clamp,
        AddressV = TextureAddressMode.Clamp,
        AddressW = TextureAddressMode.Clamp,
        MipMapLevelOfDetailBias = -0.6f,
    };

    /// <summary>
    /// Nothing is culled, because a mirrored node reverses the winding of its quads.
    /// </summary>
    static readonly RasterizerState Whole = new() { CullMode = CullMode.None };
    static readonly RasterizerState Scissored = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    readonly GraphicsDevice _device;
    readonly World _world;
    readonly DrawOrder _order;
    readonly TextPages _texts = new();
    readonly DrawList _list;
    readonly SpriteEffect _effect;
    /// <summary>
    /// The same indices serve each draw call, which shifts them by its first vertex. 16 bits are
    /// just enough: 8192 quads have 32768 vertices, so the highest index is 32767.
    /// </summary>
    readonly short[] _indices = new short[DrawList.MostQuads * 6];
    readonly List<Picture> _groups = [];

    public Canvas(GraphicsDevice device, World world)
    {
        (_device, _world) = (device, world);
        _order = world.Get<DrawOrder>();
        _list = new DrawList(_texts);
        _effect = new SpriteEffect(device);
        Textures = new Textures(device, world);
        for (int quad = 0; quad < DrawList.MostQuads; quad++)
        {
            // Two triangles over corners that go round the quad; quad 1 gets 4, 5, 6 and 4, 6, 7.
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (int i = 0; i < 6; i++) _indices[quad * 6 + i] = (short)(quad * 4 + corners[i]);
        }
    }

    public Textures Textures { get; }
    /// <summary>
    /// Counts from the start of the last Draw, fading groups included; a later call of Picture adds
    /// to it.
    /// </summary>
    public int DrawCalls { get; private set; }

    /// <summary>Preloads what is needed all the time, so that the first dialog has its pictures and texts at once.</summary>
    public void Prepare()
    {
        _texts.Prepare();
        foreach (Sheet page in _world.Get<Pictures>().Common) Textures.Request(page, keeper: _world.Root);
    }

    /// <summary>Draws the whole world into a part of the window, given in pixels.</summary>
    public void Draw(XnaRectangle part)
    {
        DrawCalls = 0;
        Rect view = new(0, 0, _world.Root.Size.X, _world.Root.Size.Y);
        // Pixels for each unit: 1080 pixels for a view 720 units high give 1.5.
        Textures.Scale = part.Height / view.Height;
        // Must precede the clear, since a change of render target may discard what the window
        // already holds.
        DrawGroups(view, part.Width, part.Height);
        _device.Clear(Ground);
        _list.Begin(Textures.Scale, view);
        _order.Draw(_list, view);
        Finish(view, part);
    }

    /// <summary>Draws each fading group into a texture of its own, inner groups first. The textures go when the fades are over.</summary>
    void DrawGroups(Rect view, int width, int height)
    {
        int count = 0;
        for (int i = _order.Groups.Count - 1; i >= 0; i--)
        {
            FadeGroup group = _order.Groups[i];
            // Stays null while the group itself is rendered, and for a group that is no longer
            // translucent.
            group.Picture = null;
            if (!group.IsTranslucent) continue;
            Picture picture = GroupPicture(count++, width, height);
            _device.SetRenderTarget((RenderTarget2D)picture.Sheet.Texture!.Texture!);
            _device.Clear(XnaColor.Transparent);
            _list.Begin(Textures.Scale, view);
            _order.DrawOnly(_list, group.Node, view);
            Finish(view, new(0, 0, width, height));
            group.Picture = picture;
        }
        if (count > 0) _device.SetRenderTarget(null);
        while (_groups.Count > count) DropLastGroup();
    }

    /// <summary>
    /// Reuses the target at that index if its size still fits. After a change of size, the first
    /// request drops all targets from the end down to its index, and they are made anew one by one.
    /// </summary>
    Picture GroupPicture(int index, int width, int height)
    {
        while (_groups.Count > index && (_groups[index].Width != width || _groups[index].Height != height)) DropLastGroup();
        if (_groups.Count > index) return _groups[index];
        var sheet = new Sheet("group", width, height, () => new Pixels(width, height));
        sheet.Texture = new SheetTexture(sheet)
        {
            Texture = new RenderTarget2D(_device, width, height, false, SurfaceFormat.Color, DepthFormat.None),
            IsReady = true,
        };
        _groups.Add(new Picture(sheet.Name, sheet, 0, 0, width, height));
        return _groups[index];
    }

    void DropLastGroup()
    {
        _groups[^1].Sheet.Texture!.Texture!.Dispose();
        _groups.RemoveAt(_groups.Count - 1);
    }

    /// <summary>Renders one node and its subtree off screen; missing textures are loaded inside the call.</summary>
    public Pixels Picture(Node node, Rect view, int width, int height, Color ground)
    {
        using var target = new RenderTarget2D(_device, width, height, false, SurfaceFormat.Color, DepthFormat.None);
        Viewport before = _device.Viewport;
        _device.SetRenderTarget(target);
        // The ground has straight alpha, but the target holds premultiplied colour, as do the
        // pixels returned.
        _device.Clear(XnaColor.FromNonPremultiplied(ground.R, ground.G, ground.B, ground.A));
        _list.ShowsAll = true;
        Textures.Scale = height / view.Height;
        _list.Begin(Textures.Scale, view);
        _order.DrawOnly(_list, node, view);
        _list.ShowsAll = false;
        // Fills Calls early, so that the loop knows which sheets to load. Finish calls End again,
        // which rebuilds the same calls from the same batches.
        _list.End();
        foreach (DrawList.Call call in _list.Calls)
            if (!call.Sheet.HasWhite || call.Sheet.IsPage) Textures.LoadNow(call.Sheet);
        Finish(view, new(0, 0, width, height));
        _device.SetRenderTarget(null);
        // Comes after the change of target, which resets the viewport.
        _device.Viewport = before;
        var pixels = new Pixels(width, height);
        target.GetData(pixels.Data);
        return pixels;
    }

    void Finish(Rect view, XnaRectangle part)
    {
        _list.End();
        // Needs the finished list, so it follows End.
        Textures.Update(_texts, _list);
        float x = part.Width / view.Width, y = part.Height / view.Height;
        _device.Viewport = new Viewport(part);
        // Expects premultiplied colour, which the list supplies; its additive quads have an
        // opacity of 0 and so only add light.
        _device.BlendState = BlendState.AlphaBlend;
        _device.DepthStencilState = DepthStencilState.None;
        _device.SamplerStates[0] = Smooth;
        // Maps units with y upwards to pixels with y downwards, counted from the viewport's
        // corner. With 720 units on 1080 pixels, y = 720 lands on 0 and y = 0 on 1080.
        _effect.TransformMatrix = new XnaMatrix(x, 0, 0, 0, 0, -y, 0, 0, 0, 0, 1, 0, -view.X * x, part.Height + view.Y * y, 0, 1);

        foreach (DrawList.Call call in _list.Calls)
        {
            if (call.Sheet.Texture is not { IsReady: true } texture) continue;
            DrawCalls++;
            if (call.Scissor is { } scissor)
            {
                // Scissors count from the target's corner, not the viewport's, hence part.X. Edges
                // are rounded, not sizes, so that neighbouring clips meet without a gap. At 1.5
                // pixels a unit, X = 100 and Width = 300 give 150 and 600.
                int left = part.X + (int)MathF.Round((scissor.X - view.X) * x),
                    right = part.X + (int)MathF.Round((scissor.X + scissor.Width - view.X) * x);
                int top = part.Bottom - (int)MathF.Round((scissor.Y + scissor.Height - view.Y) * y),
                    bottom = part.Bottom - (int)MathF.Round((scissor.Y - view.Y) * y);
                _device.ScissorRectangle = new(left, top, right - left, bottom - top);
            }
            _device.RasterizerState = call.Scissor is null ? Whole : Scissored;
            _effect.CurrentTechnique.Passes[0].Apply();
            // Set after Apply, which could otherwise replace the texture.
            _device.Textures[0] = texture.Texture;
            _device.DrawUserIndexedPrimitives(PrimitiveType.TriangleList, _list.Vertices, call.FirstQuad * 4, call.Quads * 4,
                _indices, 0, call.Quads * 2, VertexPositionColorTexture.VertexDeclaration);
        }
    }

    public void Dispose()
    {
        while (_groups.Count > 0) DropLastGroup();
        Textures.Dispose();
        _effect.Dispose();
    }
}
