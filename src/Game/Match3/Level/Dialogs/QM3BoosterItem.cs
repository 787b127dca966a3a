using QMatch3;

namespace FernWick.Game;

/// <summary>A booster that can be taken along into a level.</summary>
public sealed class QM3BoosterItem : QComponentBase
{
    /// <summary>A preference key, followed by the booster's id: whether it was chosen the last time.</summary>
    public const string ChoiceKey = "m3.booster.";

    const float UnlockSeconds = 1.6f;

    public Button button = null!;
    public Image icon = null!;
    public Label num = null!, unlockLevel = null!;
    public Node buy = null!, locked = null!, choose = null!;
    public Animator ani = null!;

    public string boosterId { get; private set; } = "";
    public bool selected;
    bool inited;

    static QM3UserData Record => Player.m3UserData;

    /// <summary>The preference key that notes that the player has seen the booster unlocked, here or in a level.</summary>
    public static string SeenKey(string boosterId) => $"booster{Player.GetUserId()}{boosterId}";

    protected override void OnStarted() => Listen<GameEvents.BoosterChange>(e =>
    {
        if (e.boosterId != boosterId || QTableManager.Instance.GetBoosterByID(boosterId) is not { } entry) return;
        if (e.changeCount > 0) Play("UI_game_booster_add");
        UpdateUI(entry);
    });

    void Init(QTableBooster.Entry entry)
    {
        inited = true;
        selected = World.Get<Preferences>().GetInt(ChoiceKey + entry.Id) == 1 && Record.IsBoosterUnlocked(entry.Id)
            && Record.GetBoosterCount(entry.Id) > 0;
    }

    public void UpdateUI(QTableBooster.Entry entry)
    {
        boosterId = entry.Id;
        if (!inited) Init(entry);
        icon.SetPicture(entry.Resource);
        bool isLocked = !Record.IsBoosterUnlocked(boosterId);
        unlockLevel.Node.SetActive(isLocked);
        if (isLocked)
        {
            QLocalizeLabel.SetText(unlockLevel, "TID_CODE_LEVEL", entry.UnlockLevel);
            selected = false;
            choose.SetActive(false);
            Play("UI_Game_Start_booster_lock");
            return;
        }

        var preferences = World.Get<Preferences>();
        bool isNew = preferences.GetInt(SeenKey(boosterId)) == 0;
        preferences.Set(SeenKey(boosterId), 1);
        int stock = Record.GetBoosterCount(boosterId);
        num.Text = $"x{stock}";
        if (isNew && stock >= 1)
        {
            selected = false;
            Play("UI_Game_Start_booster_unlock");
            DoAnimation(UnlockSeconds);
        }
        else
        {
            num.Node.SetActive(stock >= 1);
            buy.SetActive(stock < 1);
        }
        choose.SetActive(selected);
    }

    public void Play(string clip) => ani.Play(clip);

    /// <summary>The item can't be pressed while it is animated.</summary>
    public void DoAnimation(float duration)
    {
        button.Node.Touchable = false;
        Delay(duration, () => button.Node.Touchable = true);
    }

    void OnClick() => Node.GetAbove<QM3StartBaseDialog>()!.OnClickBooster(this);
}
