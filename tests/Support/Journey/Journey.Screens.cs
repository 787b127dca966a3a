/*
 * Decides what the player does next on whatever dialog is on top. ActOnce hands that dialog to
 * React, which does one act and returns true, or returns false so that ActOnce lets a moment pass;
 * at home, enough such moments in a row end Settle. PlayLevel then calls GoPlaying to open the
 * levels. Prices are read from the screen and entered in the ledger only after the press went
 * through, since CheckAccounts later compares it with the record. Some acts span several looks and
 * leave word in fields: Furnish names a room for EnterRoom, and Begin and TryAgain keep the energy
 * that Move checks.
 */
using System.Globalization;
using QMatch3;
using static FernWick.Game.QUserData;

namespace FernWick.Support;

/// <summary>What the player does on each screen. All that isn't named here is closed or clicked through.</summary>
public sealed partial class Journey
{
    /// <summary>The share of moves that a careless player makes without thinking.</summary>
    const double Thoughtless = 0.5;

    /// <summary>With so few pieces missing, more moves are worth their price.</summary>
    const int AlmostWon = 5;

    /// <summary>
    /// PlayLevel resets all three; Move raises the tries with each new run and the moves with each
    /// gesture. They name the place in the text of a fault.
    /// </summary>
    int _level, _tries, _moves;
    /// <summary>
    /// The UUIDs of the last run counted as a try and the last one whose won energy was checked.
    /// Move and TakeReward are called look after look, and these keep that part to once a run.
    /// </summary>
    string _run = "", _rewarded = "";
    /// <summary>
    /// Set when the energy dialog comes up. TryAgain then gives up the level, and GoPlaying stays
    /// away for a while if there still is too little to enter.
    /// </summary>
    bool _knowsEnergyIsOut;
    /// <summary>
    /// Rooms that Furnish has set out for since the last GoPlaying. Without it, a wanted place that
    /// can't be pressed would draw the player back again and again, and Settle would find no rest.
    /// </summary>
    readonly HashSet<int> _visited = [];
    (long Value, long CountdownStart) _energy;

    static EnergyData Energy => Record.energyData;
    static QTableGameConfig.Entry Config => QGameRuntime.Instance.GameConfig;

    bool Chance(double share) => _random.NextDouble() < share;
    /// <summary>
    /// A careful player draws no random number here, so the same seed leads to another sequence
    /// than for a careless one.
    /// </summary>
    bool Slips(double share) => !_isCareful && Chance(share);

    /// <summary>
    /// Takes plain digits only: "1200" is read, while "1,200" or an empty label throws.
    /// </summary>
    static int NumberOn(Label label) => int.Parse(label.Text, CultureInfo.InvariantCulture);

    /// <summary>False when there is nothing to do but wait.</summary>
    bool React(QGameDialogBase? top) => top switch
    {
        _ when QIntroManager.Instance.IsIntroRunning => FollowLesson(),
        _ when _world.Kept.GetBelow<PracticeAd>() is { IsActive: true } => WatchAd(),
        null or QMainLoginDialog or QM3NextPageDialog => false,
        QMainDialog home when !QGameHomeLogic.IsInOwnHome => EndVisit(home),
        QMainDialog home when _finger.CanPress(home.uiPhotoOpen) => LeavePhotoMode(),
        QMainDialog home => Furnish(home),
        QM3PregameDialog start => Begin(start),
        QEraseGameDialog => Move(),
        QM3GameTargetDisplayDialog goals => Multiply(goals),
        QM3GameSuccessDialog bonus => Chance(0.05) && _finger.Press(bonus.skipBtn?.Node),
        QM3GameLevelCompleteDialog reward => TakeReward(reward),
        QM3ContinueBaseDialog offer => GoOn(offer),
        QM3GameRestartDialog lost => TryAgain(lost),
        QMainEnergyDetailsDialog energy => DeclineRefill(energy),
        QMainRoomChapterDialog rooms => EnterRoom(rooms),
        QMainChestOpenDialog chest => OpenChest(chest),
        QMainWeeklyChallengeDialog map => WalkMap(map),
        QMainWeeklyChallengeStartDialog => _finger.Press(Find("start")),
        QWeeklyChallengeDetailDialog or QMainVideoDialog when Chance(0.5) => PressAny(top.Node),
        _ => Leave(top),
    };

    /// <summary>Mostly to its end.</summary>
    bool WatchAd()
    {
        // Each look lets one second go by and then closes the ad one time in ten, so after ten
        // looks about 35 in 100 (0.9^10) are still running.
        Pass(1);
        if (Chance(0.1)) _finger.Press(Find("PracticeAd/close"));
        return true;
    }

    /// <summary>A friend's home is no place to rest, even while the way back can't be pressed yet.</summary>
    bool EndVisit(QMainDialog home)
    {
        // Waits by itself when the press fails, because ActOnce doesn't wait after true. False
        // would count as rest, and Settle could end in the friend's home.
        if (!_finger.Press(home.uiGoHome)) Pass(Look);
        return true;
    }

    bool LeavePhotoMode()
    {
        _finger.PressBack();
        Pass(1);
        return true;
    }

    /// <summary>What a lesson has it buy goes through the same hands as any purchase, so that the ledger hears of it.</summary>
    bool FollowLesson()
    {
        if (LessonScript.Gesture() is not var (from, to)) return false;
        Node? bright = Ui.Node.GetBelow<QIntroDialog>()!.Get<QIntroMask>()!.MaskArea;
        // A lesson's gesture on either panel is replaced by Buy or Choose, which read the price;
        // anything else is done just as the script says, a click being a gesture that ends where
        // it began.
        if (bright?.GetAbove<QDecorationBuyPanel>() is { } offer) return Buy(offer);
        if (bright?.GetAbove<QDecorationSelectPanel>() is { } styles) return Choose(styles);
        if (from == to) _finger.Click(from);
        else _finger.Drag(from, to);
        return true;
    }

    /// <summary>By its way back, else by whatever it has to press.</summary>
    bool Leave(QGameDialogBase dialog)
    {
        return (dialog.Node.GetBelow<QBackButton>() is { } back && _finger.Press(back.Node)) || PressAny(dialog.Node);
    }

    bool PressAny(Node area)
    {
        var buttons = new List<Button>();
        area.GetAllBelow(buttons);
        // Sorted out before the draw, so that a button out of reach can't be picked; with none
        // left the answer is false and the player waits.
        buttons.RemoveAll(button => !_finger.CanPress(button.Node));
        return buttons.Count > 0 && _finger.Press(buttons[_random.Next(buttons.Count)].Node);
    }

    // ---- at home

    static bool CanPay(int priceType, int price) => priceType switch
    {
        PriceType.Coins => Record.GetCoins() >= price,
        PriceType.Gems => Record.GetGems() >= price,
        PriceType.Tickets => Record.GetTickets() >= price,
        _ => false,
    };

    static ItemType MoneyOf(int priceType) => priceType switch
    {
        PriceType.Gems => ItemType.GEM,
        PriceType.Tickets => ItemType.TICKET,
        _ => ItemType.COIN,
    };

    /// <summary>Something to choose, or to buy with the money that is there.</summary>
    static bool IsWanted(QFurnitureGroupData? group) => group is { iconShowing: true, visible: true, entry: { } row }
        && (group.decorated || CanPay(row.PriceType, row.PriceNum));

    bool Furnish(QMainDialog home)
    {
        // Something covers the home. ActOnce doesn't take this false for rest, so Settle goes on
        // waiting.
        if (home.uiBackgroundPanelAll.ActiveSelf) return false;
        if (home.uiDecorationParent.GetBelow<QDecorationSelectPanel>() is { } styles) return Choose(styles);
        if (home.uiDecorationParent.GetBelow<QDecorationBuyPanel>() is { } offer) return Buy(offer);

        var places = new List<QFurnitureGroupView>();
        home.roomParentNode.GetAllBelow(places);
        foreach (QFurnitureGroupView place in places)
            if (IsWanted(place.Data) && _finger.Press(place.icon_button.Node)) return true;

        // Reached only when this room has nothing left to press. The room is marked after the
        // press alone, so a failed one is tried again if a later look gets here.
        if (FindRoomToFurnish() is not { } room || !_finger.Press(home.uiHome)) return false;
        _visited.Add(room.id);
        _room = room.id;
        return true;
    }

    /// <summary>Whose panel is open. A press on a panel that is just closing can open that of the piece behind it.</summary>
    QFurnitureGroupData? _wanted;
    int _room;

    /// <summary>
    /// The current room is left out because Furnish has just looked through it. Gives the first
    /// match in the order of the houses, or null.
    /// </summary>
    QRoomData? FindRoomToFurnish() => Record.ownedHouses.houses.SelectMany(house => house.rooms).FirstOrDefault(room =>
        room != Record.ownedHouses.currentHouse?.currentRoom && !_visited.Contains(room.id) && room.furnitureGroups.Any(IsWanted));

    bool Buy(QDecorationBuyPanel offer)
    {
        if (_wanted is not { unlocked: true, entry: { } row } group) return Cancel(offer.Node);
        // Read before the press, which may close the panel.
        int price = NumberOn(offer.costText!);
        if (!_finger.Press(offer.Node.FindDeep("buy"))) return Cancel(offer.Node);
        // Only a group that is decorated right after the press counts as paid for.
        if (group.decorated) _ledger.Enter(MoneyOf(row.PriceType), -price);
        return true;
    }

    /// <summary>Mostly the style that is free, now and then one that is prettier.</summary>
    bool Choose(QDecorationSelectPanel panel)
    {
        // The group must still be without a chosen style; the same property shows after the last
        // press whether the choice was taken.
        if (_wanted is not { selectShowIdInvalid: true, entry: { } row } group) return Cancel(panel.Node);
        var styles = panel.furnitureGroup.Where(style => style.root.IsActive && style.selectShowId > 0).ToList();
        int Price(QDecorationSelectPanel.FurnitureNode style) => style.num.Node.IsActive ? NumberOn(style.num) : 0;
        bool wantsMore = Chance(0.15);
        int Money(QDecorationSelectPanel.FurnitureNode style) =>
            style.gem.IsActive ? PriceType.Gems : style.ticket.IsActive ? PriceType.Tickets : PriceType.Coins;
        // Usually the cheapest style that costs no gems, else the highest number that can be paid,
        // whatever its currency. With 500 coins and 50 gems, and styles at 0 coins, 300 coins and
        // 20 gems, the first rule takes 0 and the second 300 coins.
        var chosen = styles.Where(style => CanPay(Money(style), Price(style)) && (!style.gem.IsActive || wantsMore))
            .OrderBy(style => wantsMore ? -Price(style) : Price(style)).FirstOrDefault();
        if (chosen is null) return Cancel(panel.Node);

        if (!_finger.Press(chosen.root)) return false;
        Pass(0.3);
        // After the style is selected, the panel's own price and icon are what the ledger goes by,
        // not those on the style. All is read before the button is pressed.
        int price = panel.priceBackgroundGo.ActiveSelf ? NumberOn(panel.price) : 0;
        int beauty = NumberOn(chosen.beauty);
        ItemType money = panel.gemIcon.ActiveSelf ? ItemType.GEM : panel.ticketIcon.ActiveSelf ? ItemType.TICKET : ItemType.COIN;
        if (!_finger.Press(panel.button.Node) || group.selectShowIdInvalid) return false;
        _ledger.Enter(money, -price);
        _ledger.Furnish(group.id, beauty);
        // If the panel is still there at the next look, it is cancelled and not paid for twice.
        _wanted = null;
        return true;
    }

    bool Cancel(Node panel) => _finger.Press(panel.FindDeep("cancel"));

    bool EnterRoom(QMainRoomChapterDialog dialog)
    {
        var cards = dialog.roomListRoot.Rooms.ToList();
        int wanted = cards.FindIndex(card => card.roomEntry?.Id == _room && card.IsOpen);
        if (wanted < 0) return Leave(dialog);

        // Only the neighbours of the middle card are in the window.
        int middle = cards.IndexOf(dialog.roomListRoot.currentRoom!);
        // One card nearer with each look: from middle 2 to wanted 5 it presses card 3. Once the
        // wanted card is the middle one, the sign is 0 and the card itself is pressed.
        if (!_finger.Press(cards[middle + Math.Sign(wanted - middle)].Node)) return false;
        Pass(1);
        return true;
    }

    void GoPlaying(QMainDialog home)
    {
        // The next Settle may visit each room again, as a level can bring money for it.
        _visited.Clear();
        if (_knowsEnergyIsOut && Energy.curValue < Config.EnterLife)
        {
            // After the restart PlayLevel settles and calls this again, now with the energy that
            // came back.
            _knowsEnergyIsOut = false;
            Restart(Pause);
            return;
        }
        Require(_finger.Press(home.uiMatch3), "the button to the levels can't be pressed");
    }

    // ---- before a level

    bool Begin(QM3PregameDialog start)
    {
        (long value, long countdown) = (Energy.curValue, Energy.cdStart);
        if (!_finger.Press(start.playButton.Node)) return false;
        // The values from before the press, since starting costs energy; a failed press leaves the
        // old ones.
        _energy = (value, countdown);
        return true;
    }

    bool DeclineRefill(QMainEnergyDetailsDialog dialog)
    {
        _knowsEnergyIsOut = true;
        return Leave(dialog);
    }

    /// <summary>What comes back with time is added to what it was.</summary>
    void CheckEnergy(int change, string when)
    {
        long now = Record.Host.Now, perPoint = Config.PerEnergyRecoverCd, waited = now - _energy.CountdownStart;
        // At the maximum nothing comes back, however old the countdown is.
        long back = _energy.Value >= Config.MaxEnergy ? 0 : waited / perPoint;
        // Capped before the change and after it. With a maximum of 30, 29 points and 3 back make
        // 30, and a cost of 5 leaves 25, not 27; a gain of 5 on 29 gives 30.
        long due = Math.Min(Config.MaxEnergy, Math.Min(Config.MaxEnergy, _energy.Value + back) + change);
        // Within 3 of a new point the game may have counted it or not, so nothing is compared. At
        // 1800 per point that skips a wait of 1798 or 3602.
        bool isOnTheEdge = waited % perPoint is < 3 || waited % perPoint > perPoint - 3;
        if (!Energy.hasUnlimitedEnergy && !isOnTheEdge && Energy.curValue != due) Note($"{Energy.curValue} energy instead of {due} {when}");
        // Taken over even when nothing was compared, so a difference isn't carried into the next
        // check.
        _energy = (Energy.curValue, Energy.cdStart);
    }

    // ---- in a level

    bool Move()
    {
        if (QEraseManager.Instance.eraseController is not { } level) return false;
        // Comes before the question whose turn it is, so that the energy is checked as soon as the
        // run is seen. A challenge level costs none.
        if (level.eraseRuntime.UUID != _run)
        {
            _run = level.eraseRuntime.UUID;
            _tries++;
            CheckEnergy(QEraseManager.Instance.isInChallengeM3 ? 0 : -Config.EnterM3Energy, "after the start of a level");
        }
        if (!LevelScript.IsPlayersTurn(level) || ChooseMove(level) is not { } move) return false;
        Vector2 from = level.eraseMapBoard.Coordinate2WordPos(move.coFrom.x, move.coFrom.y);
        if (move.type == QBotAI.AIMoveType.TAP)
        {
            _finger.Click(from);
            _finger.Click(from);
        }
        else if (Shows("guidPage")) _finger.Click(from);        // a chosen booster waits for its piece
        else _finger.Drag(from, level.eraseMapBoard.Coordinate2WordPos(move.coTo.x, move.coTo.y));
        // Counts the gestures made, whether or not the game accepted them.
        _moves++;
        return true;
    }

    /// <summary>A coin level sells more for its coins.</summary>
    bool Multiply(QM3GameTargetDisplayDialog goals)
    {
        if (goals.isClosing || !goals.isPushed || !goals.btnX[0].IsActive) return false;
        // The first price belongs to the second button; the first button goes on without paying.
        int price = NumberOn(goals.gemText[0]);
        bool isBought = Chance(0.3) && price <= Record.GetGems();
        if (!_finger.Press(goals.btnX[isBought ? 1 : 0])) return false;
        if (isBought) _ledger.Enter(ItemType.GEM, -price);
        return true;
    }

    QBotAI.AIMove? ChooseMove(QEraseMapController level)
    {
        QBotAI bot = LevelScript.AskBot(level);
        // With no possible moves in the list, even a slip falls back to the bot's own move; if
        // that is null, Move waits.
        return Slips(Thoughtless) && bot.AllPossibleMoves() is { Count: > 0 } moves ? moves[_random.Next(moves.Count)] : bot.GetMove();
    }

    /// <summary>Pays for more moves when the level is almost won and there are gems enough for several times.</summary>
    bool GoOn(QM3ContinueBaseDialog offer)
    {
        int price = NumberOn(offer.costGem);
        if (offer.isClosing || !offer.isPushed) return false;
        int missing = QEraseManager.Instance.eraseController?.eraseRuntime.goal.missing ?? 0;
        // Five missing pieces still pass, and the purse must hold twice the price: 200 gems for an
        // offer of 100. In a challenge it never pays.
        if (missing > AlmostWon || price * 2 > Record.GetGems() || QEraseManager.Instance.isInChallengeM3) return Leave(offer);
        if (!_finger.Press(offer.Node.FindDeep("purchase"))) return false;
        _ledger.Enter(ItemType.GEM, -price);
        return true;
    }

    bool TryAgain(QM3GameRestartDialog lost)
    {
        (long value, long countdown) = (Energy.curValue, Energy.cdStart);
        // Leaving leads back towards home, from where PlayLevel starts the level anew.
        if (_knowsEnergyIsOut || Chance(0.3)) return Leave(lost);
        if (!_finger.Press(lost.playButton.Node)) return false;
        _energy = (value, countdown);
        return true;
    }

    bool TakeReward(QM3GameLevelCompleteDialog reward)
    {
        if (!_finger.CanPress(reward.continueButton.Node)) return false;
        Pass(1.5);      // the number has run up
        // The ledger adds up only what was given as "m3_win" since the level was won, so a bonus
        // doesn't count here.
        if (reward.coinLabel.Text != $"{_ledger.LevelReward}")
            Note($"The reward says {reward.coinLabel.Text}, but {_ledger.LevelReward} coins were paid");
        if (QEraseManager.Instance.eraseController?.eraseRuntime is { } run && _rewarded != run.UUID)
        {
            _rewarded = run.UUID;
            // Measured from the values that the check at the start of the run left behind.
            CheckEnergy(Config.SuccessM3Energy, "after a won level");
        }
        return _finger.Press(reward.continueButton.Node);
    }
}
