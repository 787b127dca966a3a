namespace FernWick.Game.Tests;

static class Lessons
{
    /// <summary>From 4:3 to 21:9 the box lies in the window and beside what is bright, and the hand points into a hole.</summary>
    public static void CheckLayout(TestGame game)
    {
        QIntroDialog guide = game.Find<QIntroDialog>()!;
        QIntroMask mask = guide.Get<QIntroMask>()!;
        foreach (float width in (float[])[1440, 2520, 1920])
        {
            game.World.Root.Size = new(width, 1080);
            game.Wait(0.7);
            string where = $"{guide.BindIntro} at a width of {width}";
            Rect box = guide.guideContent.GetBelow<Image>()!.Node.WorldRect, window = game.World.Root.WorldRect;
            Rect[] holes = [.. mask.Holes.Where(hole => hole.Width > 0)
                .Select(hole => Rect.Between(mask.Node.ToWorldPoint(hole.Min), mask.Node.ToWorldPoint(hole.Max)))];
            Assert.True(window.Contains(box.Min) && window.Contains(box.Max), $"The box of {where} leaves the window.");
            Assert.False(holes.Any(box.Overlaps), $"The box of {where} covers its subject.");
            Assert.True(
                holes.Any(hole => !guide.handRoot.IsActive || hole.Contains(guide.handRoot.WorldPosition)), $"{where} shows nothing.");
        }
    }

    /// <summary>How much light all darks together leave to what lies behind them, in each frame from now on.</summary>
    public static List<float> WatchLight(TestGame game)
    {
        var light = new List<float>();
        game.World.Stepped += _ =>
        {
            List<CutOut> lessons = [];
            List<Image> panels = [];
            game.Ui.Node.GetAllBelow(lessons);
            game.Ui.contentTrans.Children.First(static child => child.Name == "Mask").GetAllBelow(panels);
            IEnumerable<Graphic> darks = lessons.Concat<Graphic>(panels);
            light.Add(darks.Aggregate(1f, static (left, dark) => left * (1 - dark.Color.Alpha * dark.Node.Alpha)));
        };
        return light;
    }
}
