namespace FernWick.Game;

/// <summary>Names the steps that point at one of many objects of the same template: a piece of furniture, a room's card.</summary>
public sealed class IntroMarks
{
    /// <summary>Which of the objects is meant.</summary>
    public string id = "";
    public string[] introSteps = [];

    public static void Put(IEnumerable<IntroMarks> marks, string id, Node bright, Node button)
    {
        if (marks.FirstOrDefault(mark => mark.id == id) is not { } found) return;
        bright.GetOrAdd<QIntroHighlight>().bindIntroSteps = [.. found.introSteps];
        button.GetOrAdd<QIntroTargetButton>().bindIntroSteps = found.introSteps;
    }
}
