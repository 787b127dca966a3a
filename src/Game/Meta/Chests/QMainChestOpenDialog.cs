using GameEvents;

namespace FernWick.Game;

/// <summary>
/// A chest that opens into three cards. One is free; gems take all that are left, a video takes one more, or all three when it comes
/// first. Every card is granted the moment it is taken: turning it over and the flight to the counters only follow.
/// </summary>
public sealed partial class QMainChestOpenDialog : QGameDialogBase
{
    /// <summary>Paid cards wait for the gems that fly to the button.</summary>
    const float GEM_COST_FLY_DURATION = 1.2f;
    const float CardsApartSeconds = 0.1f;
    const string ButtonsLeave = "UI_Cheset_Open_button_disapper";

    readonly Dictionary<int, int> _pickedRewards = [];
    readonly List<QChestCardItem> _remainingCards = [];
    QChestConfig? _chestCfg;
    QChestType _chestType;
    int _chestId, _onePickRewardIdx, _onePickCardIdx;
    bool _hasPickedOne, _pickedAll, _isPlayingCardAnimation;
    Action? _revealAfterVideo;

    public QChestCardItem[] cards = null!;
    public Node goNotClaimed = null!, goOneClaimed = null!, goTwoClaimed = null!, goAllClaimed = null!;
    public Node btnPickAllByGem = null!, btnPickRemainingByGem = null!;
    public Node goBtnClose = null!, onePickBtn = null!, allPickBtn = null!, tapToContinueObj = null!;
    public Label title = null!, txtClaimAll = null!, txtClaimRemaining = null!;
    public Image closedChest = null!, openChest = null!;
    public QUserGemLabel lblUserGem = null!;

    /// <summary>Cards are being earned: the dialog must stay until the video has closed.</summary>
    public bool IsVideoRunning { get; private set; }

    QChestConfig Chest => _chestCfg ?? throw new InvalidOperationException("The chest's dialog was opened without Init.");
    Node[] Panels => [goNotClaimed, goOneClaimed, goTwoClaimed, goAllClaimed];

    int[] AllSlots => [.. Enumerable.Range(0, cards.Length)];

    /// <summary>The slots that the free card has left, in the order of <see cref="_remainingCards"/>.</summary>
    int[] RemainingSlots => [.. AllSlots.Where(slot => slot != _onePickRewardIdx)];

    public void Init(QChestType chestType, int chestId)
    {
        bool isGift = chestType == QChestType.CHALLENGE;
        var videoButtons = new List<QRvComp>();
        Node.GetAllBelow(videoButtons, inactiveToo: true);
        foreach (QRvComp video in videoButtons)
        {
            video.rvType = isGift ? QAdLogic.RvType.challengeChest : QAdLogic.RvType.levelChest;
            video.OnUpdateInfo();
        }

        PlaySound("ui_lv_chest");
        _chestId = chestId;
        _chestType = chestType;
        _chestCfg = QChestConfig.CreateChestConfig(chestType, chestId);
        QLocalizeLabel.SetText(title, isGift ? "TID_CODE_WEEKLY_CH_CHEST_TITLE" : "TID_CODE_LEVEL_CHEST");
        closedChest.SetPicture(Chest.ClosedPicture);
        openChest.SetPicture(Chest.OpenPicture);
        txtClaimAll.Text = txtClaimRemaining.Text = $"{Chest.GetAllNeedGem}";
        InitCards();
        ShowPanel(goNotClaimed);
        ShowWaysOut();

        Listen<ChestRewardPicked>(e => OnFreeCardPicked(e.rewardIdx, e.cardIndex));
        Listen<DoPickAll>(e => OnCardsPaid(e.type));
        Listen<ChestVideoRunning>(e => OnVideoRunning(e.isRunning));
    }

    protected override bool IsConfirmedByKey => false;
    public override void ShowSample() => Init(QChestType.LEVEL, 1);

    public void InitCards()
    {
        for (int i = 0; i < cards.Length; i++)
        {
            cards[i].SetNotClaimed();
            cards[i].Init(Chest, i);
        }
    }

    // ---- What the player does

    public void PickAll() => AskToPay(btnPickAllByGem);
    public void PickRemaining() => AskToPay(btnPickRemainingByGem);
    public void PickRandomOne() => cards[QRandom.NextRandom(cards.Length)].OnClaimClicked();

    void AskToPay(Node button)
    {
        if (!_pickedAll && !IsVideoRunning) Send(PickAllChestByGem.Create(_chestType, _chestId, button.WorldPosition));
    }

    /// <summary>The dialog stays open until the cards that were paid for have been shown.</summary>
    public override void OnClose()
    {
        if (!_isPlayingCardAnimation && !IsVideoRunning) base.OnClose();
    }

    /// <summary>However the dialog closes, the rewards fly and its opener is told.</summary>
    public override float OnPop(Action? callback)
    {
        if (_chestCfg is null) return base.OnPop(callback);
        BiOpenLevelChest();
        lblUserGem.Enabled = false;
        FlyRewards(_pickedRewards);
        if (IsVideoRunning && !_pickedAll) LeaveToVideo();
        return base.OnPop(() =>
        {
            callback?.Invoke();
            Send(ChestDialogClosed.Create(_chestType, _chestId));
        });
    }

    /// <summary>The dialog was cleared away during its video, which pays nevertheless.</summary>
    void LeaveToVideo()
    {
        QEventManager events = QEventManager.Instance;
        Dictionary<int, int> rewards = RewardsOf(_hasPickedOne ? [RemainingSlots[0]] : AllSlots);
        bool isPaid = false;
        QEventListener? payment = events.Listen<DoPickAll>(_ =>
        {
            isPaid = true;
            Send(ClaimChest.Create(_chestType, _chestId, rewards));
        });
        QEventListener? end = null;
        end = events.Listen<ChestVideoRunning>(_ =>
        {
            events.RemoveListener(payment);
            events.RemoveListener(end);
            if (!isPaid) return;
            FlyRewards(rewards);
            Send(ChestDialogClosed.Create(_chestType, _chestId)); // once more: the chest was still full at the first time
        });
    }

    void FlyRewards(Dictionary<int, int> rewards)
    {
        foreach ((int index, int itemId) in rewards.Keys.Index()) FlyReward(itemId, index * RewardFlight.SecondsApart, index);
    }

    public void FlyReward(int itemId, float delay, int index) => RewardFlight.Start(itemId, delay, index, "chest");

    // ---- The free card

    void OnFreeCardPicked(int rewardIdx, int cardIndex)
    {
        if (_hasPickedOne || _pickedAll) return;
        _biFreeReward = RewardsOf([rewardIdx]);
        _biHasPickFreeCard = true;
        PickOneReward(rewardIdx, cardIndex);
    }

    public void PickOneReward(int rewardIdx, int cardIdx)
    {
        _onePickRewardIdx = rewardIdx;
        _onePickCardIdx = cardIdx;
        _hasPickedOne = true;
        PlaySound("ui_lv_chest_card");
        _remainingCards.AddRange(cards.Where((_, i) => i != _onePickCardIdx));
        foreach ((QChestCardItem card, int slot) in _remainingCards.Zip(RemainingSlots)) card.ShowSlot(EClaimedState.WaitClaimed, slot);
        ShowPanel(goOneClaimed);
        Claim([rewardIdx]);
    }

    // ---- The paid cards

    void OnVideoRunning(bool isRunning)
    {
        IsVideoRunning = isRunning;
        LockOffers();
        if (!isRunning) _revealAfterVideo?.Invoke();
    }

    /// <summary>A video still covers the cards that it has earned.</summary>
    void WhenVisible(Action reveal)
    {
        if (IsVideoRunning) _revealAfterVideo = reveal;
        else reveal();
    }

    void OnCardsPaid(string type)
    {
        if (_pickedAll || !isPushed) return;
        _pickedAll = true;
        LockOffers();
        _biWatchRV = type == "video";
        _biGemCost = _biWatchRV ? 0 : Chest.GetAllNeedGem;
        _biTotalReward = RewardsOf([.. Enumerable.Range(0, Chest.IdCount)]);

        if (!_hasPickedOne) DoPickAll();
        else if (type == "gem") DoPickRemaining();
        else if (type == "video") DoPickRemainingOne();
    }

    public void DoPickAll()
    {
        int[] slots = AllSlots;
        WhenVisible(() =>
        {
            MarkCollected();
            TurnWhenPaid(cards, slots, EClaimedState.Claimed);
            ShowPanel(goAllClaimed);
            Delay(GEM_COST_FLY_DURATION + CardsApartSeconds * (cards.Length - 1), EndReveal);
        });
        Claim(slots);
    }

    public void DoPickRemaining()
    {
        TurnWhenPaid([.. _remainingCards], RemainingSlots, EClaimedState.OpenClaimed);
        Delay(GEM_COST_FLY_DURATION, () =>
        {
            MarkCollected();
            EndReveal();
            ReplaceButtonsBy(goAllClaimed);
        });
        Claim(RemainingSlots);
    }

    public void DoPickRemainingOne()
    {
        int slot = RemainingSlots[0];
        WhenVisible(() =>
        {
            _remainingCards[0].ShowSlot(EClaimedState.OpenClaimed, slot);
            MarkCollected();
            EndReveal();
            ReplaceButtonsBy(goTwoClaimed);
        });
        Claim([slot]);
    }

    void TurnWhenPaid(QChestCardItem[] paid, int[] slots, EClaimedState state)
    {
        _isPlayingCardAnimation = true;
        foreach ((int i, QChestCardItem card) in paid.Index())
            Delay(GEM_COST_FLY_DURATION + CardsApartSeconds * i, () => card.ShowSlot(state, slots[i]));
    }

    void EndReveal()
    {
        PlaySound("ui_lv_chest_card");
        _isPlayingCardAnimation = false;
        ShowWaysOut();
    }

    // ---- Both

    void Claim(int[] slots)
    {
        Dictionary<int, int> rewards = RewardsOf(slots);
        foreach ((int itemId, int count) in rewards) _pickedRewards.AddCount(itemId, count);
        Send(ClaimChest.Create(_chestType, _chestId, rewards));
        ShowWaysOut();
    }

    Dictionary<int, int> RewardsOf(int[] slots)
    {
        Dictionary<int, int> rewards = [];
        foreach (int slot in slots) rewards.AddCount(Chest.GetIdByIndex(slot), Chest.GetNumByIndex(slot));
        return rewards;
    }

    void LockOffers()
    {
        bool isLocked = _pickedAll || IsVideoRunning;
        goNotClaimed.Locked = goOneClaimed.Locked = isLocked;
        foreach (QChestCardItem card in cards)
        {
            card.Node.Locked = isLocked;
            card.Node.Touchable = !_pickedAll; // nothing is left to take: a press there means "continue", too
        }
    }

    void MarkCollected()
    {
        foreach (QChestCardItem card in cards) QLocalizeLabel.SetText(card.txtClaimStat, "TID_CODE_COLLECTED");
    }

    void ShowPanel(Node shown)
    {
        foreach (Node panel in Panels) panel.SetActive(panel == shown);
    }

    void ReplaceButtonsBy(Node panel) => ComponentExt.PlayObjectAnimation(this, goOneClaimed, ButtonsLeave, () => ShowPanel(panel));

    void ShowWaysOut()
    {
        bool canLeave = !_isPlayingCardAnimation && !IsVideoRunning;
        onePickBtn.SetActive(_hasPickedOne && !_pickedAll);
        allPickBtn.SetActive(_pickedAll);
        goBtnClose.SetActive(canLeave);
        tapToContinueObj.SetActive((_hasPickedOne || _pickedAll) && canLeave);
    }
}
