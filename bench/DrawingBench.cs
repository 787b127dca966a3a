using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using FernWick.Engine;

namespace FernWick.Bench;

/// <summary>
/// What a frame of 1,000 moving sprites and 200 texts costs, compared with the same drawn by a bare SpriteBatch; and what a frame
/// costs in which nothing changes.
/// </summary>
static class DrawingBench
{
    public const int Sprites = 1000, Texts = 200, Frames = 600, FramesBefore = 120;

    /// <summary>
    /// The smallest that the game's window can be, so that software rendering spends little on filling pixels, which both have to do alike.
    /// </summary>
    public const int Width = GameWindow.LeastWidth, Height = GameWindow.LeastHeight;

    const double MostTimes = 1.5;
    const int MostDrawCalls = 4;

    public static int Run(string[] args)
    {
        if (args is ["loading"]) return LoadingBench.Run();
        if (args is ["bare"])
        {
            using var bare = new BareDrawing();
            bare.Run();
            Console.WriteLine(bare.Milliseconds.ToString(CultureInfo.InvariantCulture));
            return 0;
        }

        double bareTime = RunBare();
        World world = GameContent.CreateBareWorld();
        using var window = new GameWindow(world, new WindowOptions { Size = (Width, Height) }) { FramesPerSecond = 240 };
        var scene = new BenchScene(world, window);
        window.Run();

        bool isGood = Tell("processor time a frame", $"{scene.Milliseconds:0.000} ms, bare {bareTime:0.000} ms",
            scene.Milliseconds <= bareTime * MostTimes);
        isGood &= Tell("draw calls for the sprites of one layer", $"{scene.SpriteCalls}", scene.SpriteCalls <= MostDrawCalls);
        isGood &= Tell("bytes allocated in a quiet frame", $"{scene.QuietBytes:0.0}", scene.QuietBytes < 1);
        Console.WriteLine($"      of it, to move and gather all for the graphics device: {OwnMilliseconds():0.000} ms");
        return isGood ? 0 : 1;
    }

    /// <summary>Without a window: what a faster graphics device leaves.</summary>
    static double OwnMilliseconds()
    {
        World world = GameContent.CreateBareWorld();
        var scene = new BenchScene(world, null);
        var order = world.Get<DrawOrder>();
        var list = new DrawList(new TextPages());
        var watch = new Stopwatch();
        for (int frame = -FramesBefore; frame < Frames; frame++)
        {
            if (frame == 0) watch.Restart();
            scene.Move(frame);
            list.Begin(1);
            order.Draw(list, new(0, 0, 1920, 1080));
            list.End();
        }
        return watch.Elapsed.TotalMilliseconds / Frames;
    }

    static bool Tell(string what, string value, bool isGood)
    {
        Console.WriteLine($"{(isGood ? "good" : "BAD "),-5} {what}: {value}");
        return isGood;
    }

    /// <summary>In a process of its own: it opens another window.</summary>
    static double RunBare()
    {
        string program = Environment.ProcessPath!;
        string[] arguments = Path.GetFileNameWithoutExtension(program) == "dotnet"
            ? [typeof(DrawingBench).Assembly.Location, "drawing", "bare"]
            : ["drawing", "bare"];
        using Process process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true })!;
        string answer = process.StandardOutput.ReadToEnd().Trim();
        return double.Parse(answer.Split('\n')[^1], CultureInfo.InvariantCulture);
    }

    /// <summary>Both draw the same ways.</summary>
    public static Vector2 PlaceOf(int thing, int frame)
    {
        (float sin, float cos) = MathF.SinCos(thing * 0.7f + frame * 0.02f);
        return new(960 + cos * (100 + thing * 0.8f), 540 + sin * (60 + thing * 0.4f));
    }

    public static double ProcessorMilliseconds()
    {
        using Process process = Process.GetCurrentProcess();
        return process.TotalProcessorTime.TotalMilliseconds;
    }
}

/// <summary>The scene as the game would build it. First it moves, then the texts go, then all of it rests.</summary>
sealed class BenchScene
{
    readonly GameWindow? _window;
    readonly List<Node> _sprites = [], _texts = [];
    int _frame = -DrawingBench.FramesBefore;
    double _start;
    long _bytes;

    public BenchScene(World world, GameWindow? window)
    {
        _window = window;
        string[] pieces = ["NORMAL_A", "NORMAL_B", "NORMAL_C", "NORMAL_D", "NORMAL_E", "NORMAL_F", "LINE_H", "BOMB"];
        for (int i = 0; i < DrawingBench.Sprites; i++)
        {
            var sprite = new Node("sprite", world.ActiveScene)
            {
                AnchorMin = Vector2.Zero,
                AnchorMax = Vector2.Zero,
                Size = new(64),
                SortingLayer = SortingLayer.Element
            };
            sprite.Add<Image>().SetPicture("Board/" + pieces[i % pieces.Length]);
            _sprites.Add(sprite);
        }
        for (int i = 0; i < DrawingBench.Texts; i++)
        {
            var text = new Node("text", world.ActiveScene)
            {
                AnchorMin = Vector2.Zero,
                AnchorMax = Vector2.Zero,
                Size = new(160, 30),
                SortingLayer = SortingLayer.UI
            };
            text.Add<Label>().Text = $"Text number {i}";
            _texts.Add(text);
        }
        world.Stepped += _ => Step();
    }

    public double Milliseconds { get; private set; }
    public int SpriteCalls { get; private set; }
    public double QuietBytes { get; private set; }

    public void Move(int frame)
    {
        for (int i = 0; i < _sprites.Count; i++) _sprites[i].Position = DrawingBench.PlaceOf(i, frame);
        for (int i = 0; i < _texts.Count; i++) _texts[i].Position = DrawingBench.PlaceOf(i * 5, frame);
    }

    void Step()
    {
        const int End = DrawingBench.Frames, Quiet = End + 100, Closing = Quiet + 200;
        _frame++;
        if (_frame == 0) _start = DrawingBench.ProcessorMilliseconds();
        if (_frame <= End) Move(_frame);
        if (_frame == End)
        {
            Milliseconds = (DrawingBench.ProcessorMilliseconds() - _start) / End;
            foreach (Node text in _texts) text.SetActive(false);
        }
        if (_frame == End + 5)
        {
            SpriteCalls = _window!.DrawCalls;
            foreach (Node text in _texts) text.SetActive(true);
        }
        if (_frame == Quiet) _bytes = GC.GetAllocatedBytesForCurrentThread();
        if (_frame != Closing) return;
        QuietBytes = (GC.GetAllocatedBytesForCurrentThread() - _bytes) / (double)(Closing - Quiet);
        _window!.Close();
    }
}
