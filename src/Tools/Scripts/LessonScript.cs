namespace FernWick.Tools;

/// <summary>Lets scripts say "follow": do what the hand and the box of the next step of a lesson ask; and "skip lessons".</summary>
public sealed class LessonScript : IScriptWords
{
    const int MostLooks = 40;
    const string Look = "wait 0.25";

    public IEnumerable<string>? Read(string line) => line switch
    {
        "follow" => Follow(),
        "skip lessons" => Skip(),
        _ => null,
    };

    /// <summary>Where the lesson on the screen wants the finger to come down, and to let go. Null while none shows.</summary>
    public static (Vector2 From, Vector2 To)? Gesture()
    {
        if (QUIManager.Instance.Node.GetBelow<QIntroDialog>() is not { guideNode.IsActive: true } guide) return null;
        QIntroMask mask = guide.Get<QIntroMask>()!;
        Vector2 from = (guide.handRoot.IsActive ? guide.handRoot : guide.guideNode).WorldPosition;
        return (from, mask.GetCoordRects() is [_, var second] ? mask.Node.ToWorldPoint(second.Center) : from);
    }

    /// <summary>
    /// Repeats the gesture until the step ends: a tap may only complete the message, or come while the button is still locked.
    /// </summary>
    static IEnumerable<string> Follow()
    {
        yield return "until guideNode";
        yield return "wait 0.6";
        QGameRuntime game = QGameRuntime.Instance;
        string step = game.GetIntroRunningStepName();
        for (int looks = 0; game.GetIntroRunningStepName() == step; looks++)
        {
            if (looks == MostLooks) yield return "expect no guideNode";
            if (Gesture() is var (from, to))
                yield return from == to ? $"click {Words(from)}" : $"drag {Words(from)} {Words(to)}";
            yield return Look;
        }
    }

    static string Words(Vector2 place) => $"{(int)place.X} {(int)place.Y}";

    static IEnumerable<string> Skip()
    {
        yield return $"until {nameof(QUserDataLogic)}";
        QGameRuntime.Instance.userData.DebugSetAllFTEData();
        QEventManager.Instance.Send(GameEvents.FteForceFinishAll.Create());
        yield return Look;
    }
}
