using GameEvents;
using QMatch3;
using static FernWick.Game.QIntroManager;

namespace FernWick.Game.Tests;

public sealed class LevelLessonTests
{
    public static TheoryData<int> Levels => [.. SortedGroups.Select(GetLevelFTELevel).Where(level => level is > 0 and <= 60)];

    static TestGame Begin(int level)
    {
        var game = new TestGame(new()
        {
            Lessons = true,
            Level = level,
            Record = record => SortedGroups.FindAll(group => GetLevelFTELevel(group) < level)
                .ForEach(group => record.SetFTEPassed((int)group)),
        });
        game.Press("uiMatch3").Until<QM3PregameDialog>();
        if (!game.Wait(1).Shows("guideNode")) game.Press("playButton");
        return game.Until(() => game.Shows("guideNode")).Wait(1);
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_level_has_its_lesson_which_covers_nothing_and_leaves_everything_free(int level)
    {
        using TestGame game = Begin(level);
        var allowed = game.Hear((EraseSetActionAllowed e) => e.mask);
        int group = (int)PfbNameToType($"intro_level_{level}");
        while (!game.Record.IsFTEPassed(group))
        {
            Lessons.CheckLayout(game);
            game.Run("follow").Wait(1);
        }
        Assert.False(game.Shows("IntroMaskLayer") || QGameRuntime.Instance.IsIntroRunning());
        Assert.Equal(15u, allowed[^1]);
    }

    [Fact]
    public void The_board_does_not_flash_up_between_its_goals_and_the_lesson()
    {
        using var game = new TestGame(new() { Lessons = true });
        game.Press("uiMatch3").Wait(1).Press("playButton").Until(() => game.Top?.dialogName == Dialogs.Game_Target_Display_Dialog).Wait(1);
        List<float> light = Lessons.WatchLight(game);
        game.Until(() => game.Shows("guideNode")).Wait(1);
        Assert.InRange(light.Max(), 0.4f, 0.5f);
    }

    [Fact]
    public void Only_the_swap_of_the_lesson_can_be_made_and_the_back_key_does_nothing()
    {
        using TestGame game = Begin(1);
        QEraseMapController level = QEraseManager.Instance.eraseController!;
        Vector2 from = level.eraseMapBoard.Coordinate2WordPos(4, 5), to = level.eraseMapBoard.Coordinate2WordPos(4, 6);
        var swaps = game.Hear<SwapFinish>();
        game.Run($"drag {(int)from.X} {(int)from.Y} {(int)to.X} {(int)to.Y}").PressBack().Wait(1);
        for (int i = 0; i < 6; i++) game.Click(new(100, 100));
        Assert.Empty(swaps);
        Assert.Equal(("level_1_1", "Game_Dialog"), (QGameRuntime.Instance.GetIntroRunningStepName(), game.Top!.dialogName));
        game.Run("follow");
        Assert.Single(swaps);
    }

    [Fact]
    public void A_swap_while_a_message_shows_ends_the_lesson_and_counts()
    {
        using TestGame game = Begin(2).Run("follow");
        game.Until(() => game.Shows("guideNode"));
        QEraseMapController level = QEraseManager.Instance.eraseController!;
        Vector2 rocket = level.eraseMapBoard.Coordinate2WordPos(3, 5), beside = level.eraseMapBoard.Coordinate2WordPos(2, 5);
        string swap = $"drag {(int)rocket.X} {(int)rocket.Y} {(int)beside.X} {(int)beside.Y}";
        int moves = level.eraseRuntime.moveLeft;
        game.Run(swap).Wait(0.5); // nobody can have read it yet: the drag only completes the message
        Assert.Equal(("level_2_2", moves), (QGameRuntime.Instance.GetIntroRunningStepName(), level.eraseRuntime.moveLeft));

        game.Run(swap).Wait(1);
        Assert.Equal((true, moves - 1), (game.Record.IsFTEPassed((int)Group.IntroLevel2), level.eraseRuntime.moveLeft));
    }

    [Fact]
    public void A_double_click_reads_a_message_and_presses_nothing_below_it()
    {
        using TestGame game = Begin(1).Run("follow");
        Vector2 pause = game.Until(() => game.Shows("guideNode")).Find("pause")!.WorldRect.Center;
        foreach (bool isRead in (bool[])[false, true]) // the first click only completes the message
        {
            game.Click(pause).Wait(0.45).Click(pause).Wait(1);
            Assert.Equal((!isRead, "Game_Dialog"), (game.Shows("guideNode"), game.Top!.dialogName));
        }
    }

    [Theory] // as if so many boosters of another kind had been chosen that they take every cell that they may
    [InlineData(2, "pre_double_bomb", QElementName.LINE_V)]
    [InlineData(3, "pre_line_erase", QElementName.BOMB)]
    [InlineData(5, "pre_line_erase", QElementName.SQUARE_ERASE)]
    [InlineData(7, "pre_line_erase", QElementName.COLOR_ERASE)]
    public void The_swap_makes_what_the_lesson_promises_wherever_boosters_land(int level, string booster, QElementName promised)
    {
        using TestGame game = Begin(level);
        QEraseFlow flow = QEraseManager.Instance.eraseController!.eraseFlow;
        flow.ReplaceBoosterItems([.. Enumerable.Repeat(booster, 99)], isPreBooster: true);
        game.Run("follow");
        Assert.Equal(1, flow.eraseMap.CountElementOfName(promised, QElementLayer.OBJECT));
    }

    [Fact]
    public void A_lesson_whose_swap_matches_nothing_is_put_off_and_the_board_is_free()
    {
        using TestGame game = Begin(7);
        QEraseMapController level = QEraseManager.Instance.eraseController!;
        void Put(int x, QElementName name) =>
            level.eraseMap.GetElement(new QCoordinate(x, 6), QElementLayer.OBJECT, QCellShape.CENTER)!.ReplaceElement(name);
        Put(3, QElementName.LINE_H);
        Put(4, QElementName.NORMAL_E); // no other piece has this colour
        Put(5, QElementName.LINE_H);
        Assert.False(game.Wait(2).Shows("guideNode") || game.Record.IsFTEPassed((int)Group.IntroLevel7));

        var swaps = game.Hear<SwapFinish>();
        Vector2 from = level.eraseMapBoard.Coordinate2WordPos(1, 1), to = level.eraseMapBoard.Coordinate2WordPos(2, 1);
        game.Run($"drag {(int)from.X} {(int)from.Y} {(int)to.X} {(int)to.Y}").Wait(1).PressBack().Until<QM3GameSettingsDialog>();
        Assert.Single(swaps);
    }

    [Fact]
    public void Only_the_lessons_of_the_levels_nearby_are_loaded()
    {
        using var game = new TestGame(new() { Lessons = true, Level = 25 });
        Assert.Equal([16, 18, 21, 23, 25, 27, 29, 35, 45, 55],
            game.Logic<QIntroLogic>().LoadedGroups.Where(IsGroupLevelFTE).Select(GetLevelFTELevel));
    }
}
