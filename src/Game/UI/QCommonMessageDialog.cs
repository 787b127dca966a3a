namespace FernWick.Game;

/// <summary>A message with one or two buttons. The caller fills in the texts and is told which button was pressed.</summary>
public sealed class QCommonMessageDialog : QGameDialogBase
{
    /// <summary>What the close cross reports; 0 is the confirming button.</summary>
    public static readonly int CLOSE_INDEX = -1;

    /// <summary>How far the title's ribbon reaches into the panel.</summary>
    const float RibbonDepth = 44;

    static readonly Vector2 CelebrationPlace = new(0, -290), CelebrationSize = new(848, 452);

    Action<int>? _callback;
    bool _responseBackKey = true;

    public Label titleLabel = null!, messageLabel = null!, buttonOneLabel = null!, buttonLeftLabel = null!, buttonRightLabel = null!;
    public Node buttonOne = null!, buttonTwo = null!, titleBar = null!, closeButtonGo = null!;

    /// <summary>The cat beside the message.</summary>
    public Node face = null!;
    public Node panel = null!;

    public static QCommonMessageDialog Show(bool isTwoButton, Action<int>? callback) => Show(isTwoButton, false, callback);

    public static QCommonMessageDialog Show(bool isTwoButton, bool showClose, Action<int>? callback)
    {
        var dialog = QUIManager.Instance.PushDialog(Dialogs.Common_Message_text_Dialog)!;
        dialog._callback = callback;
        dialog.buttonOne.SetActive(!isTwoButton);
        dialog.buttonTwo.SetActive(isTwoButton);
        dialog.closeButtonGo.SetActive(showClose);
        return dialog;
    }

    /// <summary>A message without a title, and the one button that the player can press.</summary>
    public static QCommonMessageDialog Tell(string message, string button, Action? pressed = null)
    {
        QCommonMessageDialog dialog = Show(isTwoButton: false, _ => pressed?.Invoke());
        dialog.HideTitle();
        QLocalizeLabel.SetText(dialog.messageLabel, message);
        QLocalizeLabel.SetText(dialog.buttonOneLabel, button);
        return dialog;
    }

    /// <summary>The panel gives up the space below the ribbon, too.</summary>
    public void HideTitle()
    {
        titleBar.SetActive(false);
        panel.Size -= new Vector2(0, RibbonDepth);
        Node content = panel.Find("content")!;
        content.Size += new Vector2(0, RibbonDepth);
        content.Position += new Vector2(0, RibbonDepth / 2);
    }

    /// <summary>Puts the whole cast behind the message, with confetti. The panel makes room for them.</summary>
    public void Celebrate()
    {
        face.SetActive(false);
        messageLabel.WidestLine = CelebrationSize.X - 168;
        messageLabel.FontSize = 40;
        (panel.Position, panel.Size) = (CelebrationPlace, CelebrationSize);
        Templates.Make("Dialogs/Parts/Finale", Node).MoveToBack();
    }

    public void OnButton(int index)
    {
        if (!isPushed) return;
        _callback?.Invoke(index);
        OnClose();
    }

    public override void ShowSample()
    {
        buttonOne.SetActive(false);
        QLocalizeLabel.SetText(messageLabel, "TID_CODE_ARE_YOU_SURE_TO_LOGOUT");
    }

    public void DisableBackKey() => _responseBackKey = false;

    /// <summary>Two buttons ask a question, and the green one would say yes to it.</summary>
    protected override bool IsConfirmedByKey => !buttonTwo.ActiveSelf;

    public override void OnBackKey()
    {
        if (_responseBackKey) base.OnBackKey();
    }
}
