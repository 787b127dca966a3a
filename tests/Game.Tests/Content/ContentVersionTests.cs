using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class ContentVersionTests
{
    [Theory] // what the server says, what was stored before, and the version that is taken
    [InlineData("90", "15", 82, 90)]
    [InlineData("95", "16", 88, 88)]    // for a newer program
    [InlineData("70", "10", 82, 82)]    // older than what the game comes with
    [InlineData("abc", "15", 88, 82)]
    public void Takes_the_newest_content_that_suits_the_program(string version, string program, int stored, int taken)
    {
        var world = new World(new SetClock());
        world.Get<Preferences>().Set(QResourceLogic.CURRENT_OTA_VER_KEY, stored);
        QResourceLogic logic = new Node("Content").Add<QResourceLogic>();
        QEventManager.Instance.Send(ResourceOtaConfigGot.Create(new JsonObject
        {
            ["ota_version_android"] = version,
            ["min_native_version_android"] = program
        }));
        Assert.Equal(taken, logic.currentOtaVersion);
    }
}
