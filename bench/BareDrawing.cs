using FernWick.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using XnaColor = Microsoft.Xna.Framework.Color;

namespace FernWick.Bench;

/// <summary>
/// The sprites and texts of the bench with nothing between them and the graphics device. The texts are painted beforehand.
/// </summary>
sealed class BareDrawing : Microsoft.Xna.Framework.Game
{
    readonly List<(Texture2D Texture, Rectangle Part)> _sprites = [], _texts = [];
    SpriteBatch _batch = null!;
    int _frame = -DrawingBench.FramesBefore;
    double _start;

    public BareDrawing()
    {
        _ = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            PreferredBackBufferWidth = DrawingBench.Width,
            PreferredBackBufferHeight = DrawingBench.Height,
            SynchronizeWithVerticalRetrace = true,
            PreferredDepthStencilFormat = DepthFormat.None,
        };
        IsFixedTimeStep = false;
        InactiveSleepTime = TimeSpan.Zero;
    }

    public double Milliseconds { get; private set; }

    protected override void LoadContent()
    {
        World world = GameContent.CreateBareWorld();
        var pictures = world.Get<Pictures>();
        var textures = new Textures(GraphicsDevice, world);
        _batch = new SpriteBatch(GraphicsDevice);
        foreach (string piece in new[] { "NORMAL_A", "NORMAL_B", "NORMAL_C", "NORMAL_D", "NORMAL_E", "NORMAL_F", "LINE_H", "BOMB" })
        {
            Picture picture = pictures.Get("Board/" + piece);
            textures.LoadNow(picture.Sheet);
            _sprites.Add((picture.Sheet.Texture!.Texture!, new(picture.X, picture.Y, picture.Width, picture.Height)));
        }

        var pages = new TextPages();
        var fonts = world.Get<Fonts>();
        for (int i = 0; i < DrawingBench.Texts; i++)
        {
            var text = new TextBlock(fonts, $"Text number {i}", new TextLook { Face = "Nunito_700Bold", Size = 26, Line = 36 });
            TextSpot spot = pages.Find(text, 1, 1);
            textures.Update(pages, new DrawList(pages));
            _texts.Add((spot.Page.Sheet.Texture!.Texture!, new(spot.X, spot.Y, spot.Width, spot.Height)));
        }
    }

    protected override void Draw(Microsoft.Xna.Framework.GameTime gameTime)
    {
        Thread.Sleep(3); // as the other window waits between its frames
        _frame++;
        if (_frame == 0) _start = DrawingBench.ProcessorMilliseconds();
        GraphicsDevice.Clear(XnaColor.Black);
        _batch.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Matrix.CreateScale(DrawingBench.Height / 1080f));
        for (int i = 0; i < DrawingBench.Sprites; i++)
        {
            (Texture2D texture, Rectangle part) = _sprites[i % _sprites.Count];
            System.Numerics.Vector2 place = DrawingBench.PlaceOf(i, _frame);
            _batch.Draw(texture, new Vector2(place.X - 32, 1080 - place.Y - 32), part, XnaColor.White, 0,
                Vector2.Zero, 0.25f, SpriteEffects.None, 0);
        }
        for (int i = 0; i < DrawingBench.Texts; i++)
        {
            (Texture2D texture, Rectangle part) = _texts[i];
            System.Numerics.Vector2 place = DrawingBench.PlaceOf(i * 5, _frame);
            _batch.Draw(texture, new Vector2(place.X - part.Width / 2, 1080 - place.Y - part.Height / 2), part, XnaColor.SaddleBrown);
        }
        _batch.End();
        if (_frame != DrawingBench.Frames) return;
        Milliseconds = (DrawingBench.ProcessorMilliseconds() - _start) / DrawingBench.Frames;
        Exit();
    }
}
