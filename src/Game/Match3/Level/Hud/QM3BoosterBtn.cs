using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>
/// A booster that can be used in a level. A press selects it, and the next touch of the board uses it; the shuffle works at once. One
/// that comes in two kinds opens its choices first.
/// </summary>
public sealed class QM3BoosterBtn : QComponentBase
{
    const string Shuffle = QEraseDefine.BOOSTER_IN_SHUFFLE;
    const float UnlockSeconds = 1.9f, OpenSeconds = 0.33f, CloseSeconds = 0.283f;

    public Button button = null!;
    public Image icon = null!;
    public Node locked = null!, buy = null!, choose = null!, expand = null!, mask = null!;
    public Label num = null!;
    public Node[] expandChooses = [];
    public Image[] subs = [];
    public Animator[] expandAnis = [];
    public Animator ani = null!;

    QTableBooster.Entry? _entry;
    QEraseGameDialog _dialog = null!;
    bool _isEditor, _boosterButtonPressed, _isAnimationPlaying;

    public string boosterId { get; private set; } = "";

    static QM3UserData Record => Player.m3UserData;
    QEraseMapController? Controller => _dialog.controller;

    public void Init(QEraseGameDialog dialog, QTableBooster.Entry? entry, bool isEditor)
    {
        if (entry is null) return;
        _dialog = dialog;
        _entry = entry;
        _isEditor = isEditor;
        boosterId = entry.Id;
        choose.SetActive(false);
        icon.SetPicture(entry.Resource);
        UpdateBooster(false);
        InitExpand();
    }

    protected override void OnStarted()
    {
        Listen<BoosterChange>(e =>
        {
            if (e.boosterId != boosterId) return;
            if (e.changeCount > 0) ani.Play("UI_game_booster_add");
            UpdateBooster(false);
        });
        Listen<GameTargetDisplayDialogClosed>(_ => UpdateBooster(true));
    }

    /// <summary>A booster that this level brings stays locked until the goals have been shown.</summary>
    public void UpdateBooster(bool targetDisplayDialogClosed)
    {
        if (_isEditor)
        {
            locked.SetActive(false);
            ShowStock(9999);
            return;
        }
        if (!Record.IsBoosterUnlocked(boosterId))
        {
            ani.Play("UI_game_booster_lock");
            return;
        }
        var preferences = World.Get<Preferences>();
        string seenKey = QM3BoosterItem.SeenKey(boosterId);
        int stock = Record.GetBoosterCount(boosterId);
        bool isNew = preferences.GetInt(seenKey) == 0;
        if (isNew && stock >= 1 && !targetDisplayDialogClosed)
        {
            ani.Play("UI_game_booster_lock");
            return;
        }
        if (isNew) preferences.Set(seenKey, 1);
        ShowStock(stock);
        if (!isNew || stock < 1) return;
        ani.Play("UI_game_booster_unlock");
        DoAnimation(UnlockSeconds);
    }

    void ShowStock(int stock)
    {
        num.Text = stock < 1 ? "" : $"{stock}";
        num.Node.SetActive(stock >= 1);
        buy.SetActive(stock < 1);
    }

    public void InitExpand()
    {
        for (int i = 0; i < Math.Min(subs.Length, _entry!._ResourceSubCount); i++)
            if (_entry.GetResourceSubByIndex(i) is { Length: > 0 } picture) subs[i].SetPicture(picture);
        foreach (Node mark in expandChooses) mark.SetActive(false);
        expand.SetActive(false);
    }

    bool HasChoices => _entry!.GetResourceSubByIndex(0) is { Length: > 0 } || _entry.GetResourceSubByIndex(1) is { Length: > 0 };

    public void OnClick()
    {
        if (_isAnimationPlaying || _entry is null || Controller?.CanUserBooster() != true) return;
        if (!_isEditor && !Record.IsBoosterUnlocked(boosterId))
        {
            Refuse("TID_CODE_UNLOCK_ITEM", _entry.UnlockLevel);
            return;
        }
        _dialog.PlaySound("m_pre_booster_choose");
        if (!_isEditor && Record.GetBoosterCount(boosterId) < 1)
        {
            BuyBooster(boosterId);
            return;
        }
        if (_boosterButtonPressed)
        {
            FinishBooster();
            return;
        }
        _dialog.SetBoosterGuidPage(_entry, true);
        if (HasChoices) EnableExpandButtons();
        else
        {
            DisableExpandButtons();
            StartBooster(0);
        }
    }

    // ---- Choices

    public void EnableExpandButtons()
    {
        if (expand.ActiveSelf)
        {
            DisableExpandButtons();
            Release();
            return;
        }
        for (int i = 0; i < expandAnis.Length; i++) ShowChoice(i, false); // the last use has left its mark
        ani.Play("UI_game_booster_open", () => Send(EraseBoosterItemExpanded.Create()));
        DoAnimation(OpenSeconds);
        Controller!.Pause(false);
        _dialog.SetExpandMask();
        _dialog.boosterId = boosterId;
        _dialog.SetOtherBoosterMask(boosterId, true);
    }

    public void DisableExpandButtons()
    {
        if (!expand.ActiveSelf) return;
        ani.Play("UI_game_booster_close");
        DoAnimation(CloseSeconds);
    }

    public void OnExpandButtonClick(int index)
    {
        if (_isAnimationPlaying) return;
        _dialog.PlaySound("m_pre_booster_choose");
        for (int i = 0; i < expandAnis.Length; i++) ShowChoice(i, i == index);
        // The choices would cover a part of the board: the button itself shows what was chosen.
        ani.Play("UI_game_booster_close");
        UseSubItem(index);
        StartBooster(index);
    }

    void ShowChoice(int index, bool isChosen)
    {
        expandAnis[index].Play(isChosen ? "UI_game_booster_select" : "UI_game_booster_idle");
        expandChooses[index].SetActive(isChosen);
    }

    public Node GetSubBooster(int index) => expandAnis[index].Node;

    // ---- Use

    public void StartBooster(int itemIndex)
    {
        QEraseMapController board = Controller!;
        if (!expand.ActiveSelf) ani.Play("UI_game_booster_select");
        _boosterButtonPressed = true;
        choose.SetActive(true);
        _dialog.SetBoosterMask();
        _dialog.boosterId = boosterId;
        board.OnBooster(boosterId, itemIndex);
        _dialog.SetOtherBoosterMask(boosterId, true);
        if (boosterId != Shuffle)
        {
            board.Pause(false);
            return;
        }
        ani.Play("UI_game_booster_click");
        if (board.BoosterTapElement(QCoordinate.zero, out _)) Send(UseBoosterItemDone.Create(true, boosterId));
        FinishBooster();
    }

    public void FinishBooster()
    {
        if (boosterId != Shuffle) ani.Play("UI_game_booster_idle");
        _boosterButtonPressed = false;
        choose.SetActive(false);
        icon.SetPicture(_entry!.Resource);
        UpdateBooster(false);
        DisableExpandButtons();
        Controller?.OnEndBooster();
        Release();
    }

    /// <summary>Gives the rest of the screen back to the player.</summary>
    void Release()
    {
        _dialog.SetMaskDisable();
        _dialog.boosterId = "";
        _dialog.SetOtherBoosterMask(boosterId, false);
        _dialog.SetBoosterGuidPage(_entry!, false);
        Controller?.Resume();
    }

    public void SetMask(bool enable)
    {
        mask.SetActive(enable);
        button.Node.Touchable = !enable;
    }

    public void DoAnimation(float duration)
    {
        // Locked, so that a lesson doesn't count a press that did nothing.
        _isAnimationPlaying = button.Node.Locked = true;
        Delay(duration, () => _isAnimationPlaying = button.Node.Locked = false);
    }

    public void BuyBooster(string boosterId) =>
        QUIManager.Instance.PushDialog(Dialogs.Game_Buy_Booster_2type_Dialog)?.Init(boosterId, (isBought, gems) =>
        {
            Controller?.eraseRuntime.CostGemInGame(gems);
            if (isBought && boosterId != Shuffle && IsAlive) OnClick();
        }, hideGemBar: false);

    // ---- For lessons

    public void SetUsing(bool isUsing) => choose.SetActive(isUsing);
    public void Pause(bool disableInput) => Controller?.Pause(disableInput);
    public void Resume() => Controller?.Resume();

    public bool UseSubItem(int index)
    {
        if (_entry?.GetResourceSubByIndex(index) is not { Length: > 0 } picture) return false;
        icon.SetPicture(picture);
        return true;
    }
}
