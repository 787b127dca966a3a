using static FernWick.Game.QUserData;

namespace FernWick.Support;

// What the player does beside the levels. Each errand begins at home, presses its way as far as it can, and settles at home again.
public sealed partial class Journey
{
    /// <summary>So long a button may take to come within reach.</summary>
    const double Reach = 4;

    /// <summary>A slip of the back key or a restart leads home, and the player goes back to the challenge.</summary>
    const int MostVisits = 30;

    /// <summary>Takes whatever waits for the player: presents, quests and their chests, the level chest.</summary>
    public void CollectPresents()
    {
        if (Shows("sevenDays/mark")) Errand("sevenDays", "collect");
        if (Shows("calendar/mark")) Errand("calendar", "today");
        if (Shows("calendar/mark")) Errand("calendar", "goClaimable");
        if (Shows("goLevelChestOpenable")) Errand("goLevelChestOpenable");
        if (!Shows("quests/mark") || !Tap("quests")) return;
        while (Tap("claim", 1.5)) { }
        while (Tap("imgChestIconOpen", 1.5) && Tap("collect")) { }
        Settle();
    }

    /// <summary>Reads the mail, logs in if it hasn't yet, gives hearts and visits somebody.</summary>
    public void SeeFriends()
    {
        if (TapInMenu("mail"))
            while (Tap("systemPage/open", 1) && Tap("collect")) { }
        Settle();
        if (Shows("QMainInboxDialog") || TapInMenu("mail")) _ = Tap("friendTab", 1) && Tap("friendPage/collectAll", 1);
        Settle();
        if (TapInMenu("friends") && Tap("findFriends", 1)) Errand("logIn");
        if ((Shows("QMainFriendDialog") || TapInMenu("friends")) && Tap("checkAll", 1) && Tap("giveHeart")) Tap("room");
        Pass(Reach);
        Settle();
    }

    public void SharePhoto() => Errand("uiPhotoClose", "uiPhotoOpen", Chance(0.5) ? "share" : "save");

    public void WatchVideo() => Errand("gemVideo", "watch");

    public void BuyGems() => Errand("uiShop", "gem_2/buy", "confirm");

    /// <summary>Plays stages until the purse is empty or the trophy is won.</summary>
    public void PlayChallenge()
    {
        for (int visit = 0; Record.challengeData.state == QUserChallengeData.State.OPEN && HasMovesForChallenge(); visit++)
        {
            Require(visit < MostVisits && Tap("challenge"), "the open challenge can't be played");
            Settle();
        }
    }

    bool HasMovesForChallenge() => Shows("challenge") && Record.challengeData.stepLeft > 0 && !QChallengeHelper.StagetClear();

    void Errand(params string[] buttons)
    {
        _ = buttons.All(name => Tap(name));
        Settle();
    }

    bool TapInMenu(string name) => (_finger.CanPress(Find(name)) || Tap("fold")) && Tap(name);

    /// <summary>Presses it as soon as it can be reached. Now and then the game dies right after that.</summary>
    bool Tap(string name, double seconds = Reach)
    {
        if (!WaitFor(() => _finger.CanPress(ButtonAt(name)), seconds)) return false;
        _finger.Press(ButtonAt(name));
        if (Slips(ErrandKills)) Kill();
        Pass(0.7);
        if (Ui.GetTop() is { } top) _dialogs.Add(top.dialogName);
        return true;
    }

    Node? Find(string name) => Ui.GetTop() is { } top && NodeSearch.Find(top.Node, name) is { IsActive: true } inTop ? inTop
        : NodeSearch.Find(_world.Root, name) is { IsActive: true } elsewhere ? elsewhere : null;

    Node? ButtonAt(string name) => Find(name)?.GetAbove<Button>()?.Node;

    bool Shows(string name) => Find(name) is not null;

    /// <summary>The free card, and the others when there are gems to spare.</summary>
    bool OpenChest(QMainChestOpenDialog chest)
    {
        if (chest.goNotClaimed.ActiveSelf) return _finger.Press(chest.cards[_random.Next(chest.cards.Length)].Node);
        int price = NumberOn(chest.txtClaimRemaining);
        if (price * 4 > Record.GetGems() || !_finger.Press(chest.btnPickRemainingByGem)) return _finger.Press(chest.goBtnClose);
        _ledger.Enter(ItemType.GEM, -price);
        Pass(2.5);
        return true;
    }

    bool WalkMap(QMainWeeklyChallengeDialog map)
    {
        QChallengeNode stop = QChallengeHelper.GetCurrentNode();
        return stop.type switch
        {
            QChallengeNode.NodeType.GIFT_BOX when Record.challengeData.IsRunning => _finger.Press(Find($"box{stop.id}")),
            QChallengeNode.NodeType.LEVEL when Record.challengeData is { IsRunning: true, stepLeft: > 0 } =>
                _finger.Press(Find("playStage")),
            _ => Leave(map),
        };
    }
}
