namespace FernWick.Game;

/// <summary>Shows the record of this device and the server's side by side: the player says which one goes on.</summary>
public sealed class QMainDataChangeDialog : QGameDialogBase
{
    /// <summary>Time for the dialogs to go before everything is loaded anew.</summary>
    const float SecondsToClose = 0.1f;

    QUserData _localData = null!, _serverData = null!;

    public Label txtLevelLocal = null!, txtGemLocal = null!, txtCoinLocal = null!, txtHouseLocal = null!,
        txtRoomLocal = null!, txtBeautyLocal = null!;
    public Label txtLevelSvr = null!, txtGemSvr = null!, txtCoinSvr = null!, txtHouseSvr = null!, txtRoomSvr = null!, txtBeautySvr = null!;

    public bool IsAnswered { get; private set; }

    public void Init(QUserData localData, QUserData serverData)
    {
        (_localData, _serverData) = (localData, serverData);
        new RecordSide(txtLevelLocal, txtGemLocal, txtCoinLocal, txtHouseLocal, txtRoomLocal, txtBeautyLocal).Show(localData);
        new RecordSide(txtLevelSvr, txtGemSvr, txtCoinSvr, txtHouseSvr, txtRoomSvr, txtBeautySvr).Show(serverData);
    }

    public override void ShowSample() => Init(QGameRuntime.Instance.userData, Player);

    protected override void OnStarted() => QAccountManager.Instance.IsDataChoosing = true;

    protected override void OnDestroyed()
    {
        if (QAccountManager.Instance is { } account) account.IsDataChoosing = false;
    }

    void OnChooseLocal() => Ask(_localData, isLocal: true);
    void OnChooseServer() => Ask(_serverData, isLocal: false);

    void Ask(QUserData data, bool isLocal)
    {
        if (isClosing || QAccountManager.Instance.IsDataConfirming) return;
        if (dialogManager.PushDialog(Dialogs.Main_Data_Confirm_Dialog) is not { } question) return;
        question.Init(data, isLocal, OnConfirmCallback, null);
        QLocalizeLabel.SetText(question.txtContent, "TID_CODE_DATE_CHOOSE");
    }

    public void OnConfirmCallback(bool isLocal)
    {
        IsAnswered = true;
        OnClose();
        var account = QAccountManager.Instance;
        account.Delay(SecondsToClose, () => account.ProcessUserChoice(
            isLocal ? QUserVersionMap.RecordMergeResult.UseLocal : QUserVersionMap.RecordMergeResult.UseServer));
    }

    public override void OnClose()
    {
        QAccountManager.Instance.IsDataChoosing = false;
        base.OnClose();
    }
}
