namespace FernWick.Game;

/// <summary>Asks once more before one of two records is given up.</summary>
public sealed class QMainDataConfirmDialog : QGameDialogBase
{
    bool _isLocal;
    Action<bool>? confirmHdl;
    Action? cancelHdl;

    public Label txtLevelLocal = null!, txtGemLocal = null!, txtCoinLocal = null!, txtHouseLocal = null!,
        txtRoomLocal = null!, txtBeautyLocal = null!;
    public Label txtLevelServer = null!, txtGemServer = null!, txtCoinServer = null!, txtHouseServer = null!,
        txtRoomServer = null!, txtBeautyServer = null!;
    public Label txtContent = null!;
    public Node goLocal = null!, goSvr = null!;

    public void Init(QUserData data, bool isLocal, Action<bool>? confirmCallback, Action? cancelCallback)
    {
        (_isLocal, confirmHdl, cancelHdl) = (isLocal, confirmCallback, cancelCallback);
        goLocal.SetActive(isLocal);
        goSvr.SetActive(!isLocal);
        var side = isLocal
            ? new RecordSide(txtLevelLocal, txtGemLocal, txtCoinLocal, txtHouseLocal, txtRoomLocal, txtBeautyLocal)
            : new RecordSide(txtLevelServer, txtGemServer, txtCoinServer, txtHouseServer, txtRoomServer, txtBeautyServer);
        side.Show(data);
    }

    protected override bool IsConfirmedByKey => false;

    public override void ShowSample()
    {
        Init(Player, isLocal: true, null, null);
        QLocalizeLabel.SetText(txtContent, "TID_CODE_DATE_CHOOSE");
    }

    protected override void OnStarted() => QAccountManager.Instance.IsDataConfirming = true;

    protected override void OnDestroyed()
    {
        if (QAccountManager.Instance is { } account) account.IsDataConfirming = false;
    }

    void OnConfirm()
    {
        confirmHdl?.Invoke(_isLocal);
        OnClose();
    }

    void OnCancel()
    {
        cancelHdl?.Invoke();
        OnClose();
    }

    public override void OnClose()
    {
        QAccountManager.Instance.IsDataConfirming = false;
        base.OnClose();
    }
}
