namespace FernWick.Tools;

/// <summary>
/// Lets scripts say "read": all that is told now is read to its end, with the first answer to each question; and "skip stories": nothing
/// is told any more.
/// </summary>
public sealed class StoryScript : IScriptWords
{
    const string Look = "wait 0.2";
    const int QuietLooks = 12; // after so many idle checks a following story would have begun
    const int MostLooks = 3000;

    public IEnumerable<string>? Read(string line) => line switch
    {
        "read" => ReadOn(),
        "skip stories" => Skip(),
        _ => null,
    };

    static IEnumerable<string> ReadOn()
    {
        for (int quiet = 0, looks = 0; quiet < QuietLooks; quiet++, looks++)
        {
            QGameDialogBase? top = QUIManager.Instance.GetTop();
            if (looks == MostLooks) yield return $"expect no {top?.Node.Name}";
            if (top is not QMainDialog || QGameRuntime.Instance.GetLogic<QStoryLogic>()!.HasStoryRunning) quiet = -1;
            switch (top)
            {
                case QStoryDialogBase { isContinued: false, goOption1.IsActive: true }:
                    yield return "click goOption1";
                    break;
                case QStoryDialogBase { isContinued: false, goTapToContinue.IsActive: true }:
                    yield return "click goTapToContinue";
                    break;
                case QStoryItemDialog or QMainNewRoomDialog when top is { isPushed: true, isClosing: false }:
                    yield return "key Escape";
                    break;
                case QMainNameChangeDialog:
                    yield return "wait 2"; // until the scene before it has gone
                    yield return "click input";
                    yield return "type Robin";
                    yield return "click okButton";
                    break;
            }
            yield return Look;
        }
    }

    static IEnumerable<string> Skip()
    {
        yield return $"until {nameof(QStoryLogic)}";
        QGameRuntime.Instance.userData.DebugSetAllStoryPassed();
        QEventManager.Instance.Send(GameEvents.StoryForceFinishAll.Create());
        QUIManager.Instance.ClearDialogsTillLevel(1);
        yield return Look;
    }
}
