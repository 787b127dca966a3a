using QMatch3;

namespace FernWick.Game.Tests;

public class HudTests
{
    [Fact]
    public void The_guide_to_a_booster_fades_out_and_comes_back_whole()
    {
        using var game = new TestGame(new()
        {
            Level = 5,
            Record = record =>
            {
                record.m3UserData.UnlockBooster(QEraseDefine.BOOSTER_IN_ONE_ERASE);
                record.m3UserData.AddBoosterCount(QEraseDefine.BOOSTER_IN_ONE_ERASE, 1);
            },
        });
        QEraseGameDialog hud = game.StartLevel("5").Wait(2).Find<QEraseGameDialog>()!;
        Node hammer = hud.GetBoosterBtnById(QEraseDefine.BOOSTER_IN_ONE_ERASE)!.Node, guide = hud.guidPage.Node;
        for (int time = 0; time < 2; time++)
        {
            game.Press(hammer).Wait(1);
            Assert.Equal((true, 1f, 1f), (guide.IsActive, guide.Alpha, guide.Scale.X));
            hud.OnBackKey();
            game.Wait(0.1);
            Assert.InRange(guide.Alpha, 0.1f, 0.9f);
            game.Wait(1);
            Assert.False(guide.IsActive);
        }
    }
}
