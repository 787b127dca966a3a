namespace FernWick.Game;

/// <summary>Covers everything while something takes its time. Waits can be nested: the last one to end takes the cover away.</summary>
public sealed class QMainWaitingDialog : QComponentBase
{
    sealed class Waits
    {
        public int Depth;
        public QMainWaitingDialog? Cover;
    }

    public const float FadeSeconds = 0.25f;

    public Node rotateObj = null!, Dim = null!;
    public float rotateSpeed = 360;
    public Label message = null!;

    static Waits Current => World.Current.Get<Waits>();

    public static int waitingDepth => Current.Depth;

    /// <param name="isDark">False for a wait that is usually short: the screen would blink.</param>
    public static void ShowWaiting(string tid = "", bool isDark = true)
    {
        Waits waits = Current;
        waits.Depth++;
        waits.Cover ??= QUIManager.LoadTemplateToFront("Dialogs/Main_Waiting_Dialog")?.Get<QMainWaitingDialog>();
        if (waits.Cover is not { } cover) return;
        if (!cover.Node.ActiveSelf) cover.Node.Alpha = cover.Dim.Alpha = 0.01f; // enough to block the pointer
        if (isDark) cover.Dim.Alpha = 1;
        cover.Node.SetActive(true);
        cover.Node.Touchable = true;
        cover.Node.MoveToFront();
        cover.message.Node.SetActive(tid.Length > 0);
        if (tid.Length > 0) QLocalizeLabel.SetText(cover.message, tid);
    }

    public static void HideWaiting()
    {
        Waits waits = Current;
        waits.Depth = Math.Max(waits.Depth - 1, 0);
        if (waits is { Depth: 0, Cover: { } cover }) cover.Node.Touchable = false;
    }

    public override void Update(float dt)
    {
        rotateObj.Rotation -= rotateSpeed * World.Time.SmoothDelta;
        float step = World.Time.RealDelta / FadeSeconds;
        Node.Alpha = Math.Clamp(Node.Alpha + (waitingDepth > 0 ? step : -step), 0, 1);
        if (Node.Alpha <= 0) Node.SetActive(false);
    }
}
