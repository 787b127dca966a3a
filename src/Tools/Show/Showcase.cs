namespace FernWick.Tools;

/// <summary>
/// Shows one template: a dialog over the home and with sample data, all else alone. Its own node is gone as soon as the dialog is open.
/// </summary>
public sealed class Showcase : QComponentBase
{
    const string DialogFolder = "Dialogs/";

    public string dialog = "";

    public static void Begin(World world, string template)
    {
        QTableManager.Instance.ReloadTables(QGameConfig.TABLE_ROOT_PATH, 0);
        if (template == DialogFolder + Dialogs.Main_Dialog || IsDialog(world, template))
            new Node("showcase", world.OpenScene(QMainSplashDialog.MainScene)).Add<Showcase>().dialog = template[DialogFolder.Length..];
        else if (template.StartsWith(QMatch3.QEraseElementPool.FX_PATH, StringComparison.Ordinal))
            new Node("stage").Add<EffectStage>().effect = template;
        else ShowAlone(world, template);
    }

    /// <summary>Whether the template is a dialog that can lie over the home.</summary>
    public static bool IsDialog(World world, string template)
    {
        if (!template.StartsWith(DialogFolder, StringComparison.Ordinal) || !Templates.Exists(template)) return false;
        var hidden = new Node("hidden", world.ActiveScene, active: false);
        bool isDialog = Templates.Make(template, hidden).Get<QGameDialogBase>() is not (null or QMainDialog or QMainLoginDialog);
        hidden.DestroyNow();
        return isDialog;
    }

    /// <summary>The template is made anew whenever its file changes.</summary>
    static void ShowAlone(World world, string template)
    {
        Node shown = Templates.Make(template);
        world.Get<TemplateStore>().Outdated += path =>
        {
            if (path != template) return;
            shown.Destroy();
            shown = Templates.Make(template);
        };
    }

    protected override void OnStarted() => _ = QGameRuntime.Instance;

    public override void Update(float dt)
    {
        if (QUIManager.Instance.FindDialogByName(Dialogs.Main_Dialog) is not { isClosing: false } home) return;
        Enabled = false;
        // Delayed, so that the home's own pop-ups don't end up over the sample.
        Delay(0.6f, () =>
        {
            Send(GameEvents.StoryForceFinishAll.Create());
            QUIManager.Instance.ClearDialogsTillLevel(1);
            (dialog == Dialogs.Main_Dialog ? home : QUIManager.Instance.PushDialog(dialog))?.ShowSample();
            Node.Destroy();
        });
    }
}
