namespace FernWick.Game;

/// <summary>Celebrates a finished room in two parts: before its pieces arrive once more, and after.</summary>
public sealed class QMainAllUnlockingDialog : QGameDialogBase
{
    public QMainAllUnlockingDialog() => isIgnoreMask = true;

    public void PlayAllUnlockEffect(Action callback) => Play("Main_all_unlocking_1", callback);
    public void PlayAnimDone(Action callback) => Play("Main_all_unlocking_2", callback);

    void Play(string clip, Action callback) => PlayAnimation(clip, () =>
    {
        CloseDialog();
        callback();
    });
}
