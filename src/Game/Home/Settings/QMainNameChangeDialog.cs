using GameEvents;

namespace FernWick.Game;

/// <summary>Asks for the player's name. In a story it has to be given; later it can be changed once.</summary>
public sealed class QMainNameChangeDialog : QGameDialogBase
{
    const string Scene = "Story/house1/story_bg_3";
    const float FocusSeconds = 0.1f;

    bool isFTE, isChanged;

    public TextInput input = null!;
    public Label hint = null!, txtTitle = null!, txtHint = null!;
    public Button okButton = null!;
    public Node goBtnClose = null!;

    /// <summary>The scene of the story, behind the panel.</summary>
    public Image scene = null!;

    protected override void OnStarted()
    {
        FocusInput();
        if (isFTE) return;
        QLocalizeLabel.SetText(txtTitle, "TID_UI_CHANGE_NAME");
        QLocalizeLabel.SetText(txtHint, "TID_UI_CHANGE_NAME_ONCE");
        hint.Text = Player.GetUserName();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        QResourceManagerEx.DestroyRawImageTexture(scene);
    }

    public override void InitForFTE(string storyId)
    {
        isFTE = true;
        goBtnClose.SetActive(false);
        QResourceManagerEx.ShowImageOrRaw(scene, Scene);
        scene.Node.SetActive(true);
        scene.Node.KillTweens(complete: true); // it hides the home from the start, and doesn't come in with the panel
        fillsScreen = true;
        dialogManager.ResetOrder();
        Send(StartChangeNameFte.Create());
        QLocalizeLabel.SetText(txtTitle, "TID_UI_NAME");
        hint.Text = "";
        // The game was closed in the story that greets the player by name: the name is known.
        if (!string.IsNullOrEmpty(Player.currentRunningStory)) input.Text = Player.GetUserName();
        okButton.Enabled = false;
        Delay(FocusSeconds, () => okButton.Enabled = true);
    }

    public override float Disappear(Action? callback, bool needDestroy)
    {
        if (!isFTE) return base.Disappear(callback, needDestroy);
        Dissolve(callback);
        return 0;
    }

    /// <summary>Without a name the story doesn't go on.</summary>
    public override void OnBackKey()
    {
        if (!isFTE) base.OnBackKey();
    }

    void OnValueChanged(string text)
    {
        isChanged = true;
        input.Text = PlayerName.Clean(text);
    }

    void FocusInput() => World.Get<Focus>().Give(input);

    /// <summary>
    /// The input field swallows the Escape key, but a player who never clicked into the field wants to close the dialog. As long as that
    /// stays, a click beside the field doesn't end the typing.
    /// </summary>
    void OnTypingEnded()
    {
        if (World.Get<InputState>().IsHeld(Key.Escape)) OnBackKey();
        Delay(0, () =>
        {
            if (dialogManager.GetTop() == this) FocusInput();
        });
    }

    void RandomName()
    {
        input.Text = QUserDataUtils.GetRandomName();
        input.SelectAll();
        FocusInput();
    }

    void OnSubmit()
    {
        string name = input.Text.Trim();
        if ((!isChanged && !isFTE) || (name.Length > 0 && name == Player.GetUserName()))
        {
            OnClose();
            return;
        }
        if (!PlayerName.InputValidation(name))
        {
            Refuse(name.Length == 0 ? "TID_CODE_PLEASE_ENTER_NAME" : "TID_CODE_NAME_NOT_ALLOWED");
            FocusInput();
            return;
        }
        if (isFTE) Player.SetUserName(name);
        else Player.UserChangedName(name);
        OnClose();
    }

    public override void OnClose()
    {
        if (!isPushed) return;
        base.OnClose();
        Send(EndChangeNameFte.Create());
    }
}
