using GameEvents;

namespace FernWick.Game;

/// <summary>
/// The counter of the shown room's beauty, measured against the next room's threshold or the room's own maximum. What a new piece adds
/// counts down beside it.
/// </summary>
public sealed class QBeautyValueComp : QUserResLabel
{
    const float ANIMATION_DURATION = 0.4f;

    double _startTime = -1;
    int _gain;
    bool _isMarkRoomDecorated;

    public ProgressBar progressBar = null!, decoratedProgressBar = null!;
    public Node decoratedIcon = null!, decoratedFx = null!, deltaBackground = null!;
    public Label beautyDesc = null!, increasingBeautyDelta = null!;

    public override QUserData.ItemType GetItemType() => QUserData.ItemType.BEAUTY;

    static QRoomData? Room => QGameHomeLogic.ShownHouses?.currentHouse?.currentRoom;

    protected override void OnCreated()
    {
        makeDeltaInvisible();
        decoratedFx.SetActive(false);
    }

    protected override void OnStarted()
    {
        Listen<UserResSyncAnim>(e => { if (e.type == GetItemType()) OnBeautyValueChanged(-1); });
        Listen<ForceBeautyAnim>(e => OnFurnitureGranted(e.newFur));
        Listen<BeautyChangedDueToFurnitureGroupSelection>(e => ShowDelta(e.beautyValueDelta));
        Listen<RoomDecoratedMark>(e => _isMarkRoomDecorated |= e.data == Room);
        UpdateUi();
    }

    void OnFurnitureGranted(QTableFurniture.Entry furniture)
    {
        int group = QGameTableTools.FindGroupForFurniture(furniture.Id)?.Id ?? 0;
        if (QGameRuntime.Instance.userData.ownedHouses.GetFurGroupDataById(group) is { } data)
            OnBeautyValueChanged(furniture.Beauty - (data.decoratedFurnitureEntry?.Beauty ?? 0));
    }

    /// <summary>An amount below 1 means: take it from the room's last change. A loss changes nothing here.</summary>
    public void OnBeautyValueChanged(int delta)
    {
        if (delta < 1) delta = Room?.operatedFurnitureGroupData?.beautyValueDelta ?? 0;
        if (delta < 0) return;
        UpdateUi();
        ShowDelta(delta);
        _startTime = World.Time.Total;
        _gain = delta;
        if (delta == 0) EndCount();
    }

    public override void Update(float dt)
    {
        if (_startTime < 0) return;
        float done = MathF.Min((float)(World.Time.Total - _startTime) / ANIMATION_DURATION, 1);
        ShowDelta(_gain - (int)(_gain * done));
        if (done >= 1) EndCount();
    }

    void EndCount()
    {
        _startTime = -1;
        Send(BeautyChangedDueToFurnitureGroupSelection.Create(0));
    }

    void ShowDelta(int delta)
    {
        if (delta < 0) return;
        if (delta == 0)
        {
            makeDeltaInvisible();
            return;
        }
        deltaBackground.SetActive(true);
        increasingBeautyDelta.Text = $"+{delta}";
    }

    void makeDeltaInvisible() => deltaBackground.SetActive(false);

    void UpdateUi()
    {
        if (Room is not { entry: { } row } room) return;
        UpdateDecoratedUI(room.decorated);
        if (room.decorated) PlayDecoratedEffect();

        int beauty = room.beautyValue;
        int aim = room.IsBeautyEnough || row.NextRoom == 0 ? QGameTableTools.GetMaxBeautyValueForRoom(room.id) : row.BeautyNextRoom;
        ProgressBar bar = room.decorated ? decoratedProgressBar : progressBar;
        bar.Value = room.IsBeautyMax || aim == 0 ? 1 : (float)beauty / aim;
        beautyDesc.Text = room.IsBeautyMax ? $"{beauty}" : $"{beauty} / {aim}";
    }

    void UpdateDecoratedUI(bool isActive)
    {
        progressBar.Node.SetActive(!isActive);
        decoratedProgressBar.Node.SetActive(isActive);
        decoratedIcon.SetActive(isActive);
    }

    void PlayDecoratedEffect()
    {
        if (!_isMarkRoomDecorated) return;
        _isMarkRoomDecorated = false;
        decoratedFx.SetActive(false);
        decoratedFx.SetActive(true);
        Delay(2, () => decoratedFx.SetActive(false));
    }

    void OnClicked()
    {
        if (QGameHomeLogic.IsInOwnHome) QUIManager.Instance.PushDialog(Dialogs.Main_Beauty_Detail_Dialog)?.Init();
    }
}
