using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using QMatch3;

namespace FernWick.Tools;

/// <summary>Every step, text, dialog, lesson, story, marker and cell that a lesson names exists.</summary>
sealed class LessonRules : ContentRules
{
    internal static readonly HashSet<string> Lessons = [.. QIntroManager.SortedGroups.Select(QIntroManager.IntroTemplateByGroup)];

    readonly HashSet<string> _stepNames = [];
    HashSet<string> _marked = [];

    public override void Check()
    {
        _marked = [.. FindMarkedSteps()];
        var steps = Lessons.Select(name => QIntroLogic.TemplateFolder + name).Where(Templates.Exists).SelectMany(ReadSteps).ToList();
        foreach ((QIntroBase step, string place) in steps)
            if (!_stepNames.Add(step.stepName)) Fault($"{place}: there is another step '{step.stepName}'");
        foreach ((QIntroBase step, string place) in steps)
            foreach (string missing in FindMissing(step)) Fault($"{place}: there is no {missing}");
        foreach (string name in _marked.Except(_stepNames)) Fault($"A dialog has a marker for the step '{name}', and there is none");
    }

    IEnumerable<(QIntroBase Step, string Place)> ReadSteps(string path)
    {
        if (Templates.Check(path).Count > 0) return []; // reported with all other faults of templates
        List<QIntroBase> steps = [];
        Templates.Make(path, new Node("lessons", active: false)).GetAllBelow(steps, inactiveToo: true);
        var lines = XDocument.Parse(Files.ReadText(path + ".xml")!, LoadOptions.SetLineInfo).Root!.Elements()
            .Select(element => $"{path}.xml, line {((IXmlLineInfo)element).LineNumber}");
        return steps.Zip(lines);
    }

    IEnumerable<string> FindMarkedSteps() =>
        from file in Directory.EnumerateFiles(Path.Combine(Files.Root, "Dialogs"), "*.xml", SearchOption.AllDirectories)
        from found in Regex.Matches(File.ReadAllText(file), "[iI]ntroSteps=\"([^\"]*)\"")
        from name in found.Groups[1].Value.Split(' ')
        select name;

    IEnumerable<string> FindMissing(QIntroBase step)
    {
        static IEnumerable<string> Lacking(string kind, Func<string, bool> exists, params IEnumerable<string> names) =>
            names.Where(name => name != "" && !exists(name)).Select(name => $"{kind} '{name}'");
        string ParamIf(bool isMeant) => isMeant ? step.param : "";

        return
        [
            .. Lacking("text", id => Tables.GetStringByID(id) is not null, step.theme == QIntroBase.GuideTheme.NONE ? "" : step.msgTID),
            .. Lacking("step", _stepNames.Contains, step.conditionStepFinish, ParamIf(step.stepFinish)),
            .. Lacking("dialog", id => Templates.Exists("Dialogs/" + id),
                step.topDialogName, ParamIf(step.dialogPush || step.dialogClosed)),
            .. Lacking("lesson", Lessons.Contains,
                [step.nextFteName, step.nextFteNameWithoutCoins, .. step.ftePassedOr, .. step.fteNotPassed,
                    .. ParamIf(step.groupFinished).Split(',')]),
            .. Lacking("furniture group", _ => Tables.GetFurnitureGroupByID(step.nextFtePurchase) is not null,
                step.nextFtePurchase == 0 ? "" : $"{step.nextFtePurchase}"),
            .. Lacking("story", id => Tables.GetStoryByID(id) is not null, step.passedStory),
            .. Lacking("booster", id => Tables.GetBoosterByID(id) is not null, step.boosterOwned),
            .. Lacking("marker for", _marked.Contains, step.needIntroButton ? step.stepName : ""),
            .. FindMissingCells(step),
        ];
    }

    IEnumerable<string> FindMissingCells(QIntroBase step)
    {
        CellArea[] areas = [.. step.coords ?? [], .. step.inclickableCoords ?? []];
        if (areas.Length == 0) return [];
        if (FirstPageOf(step.progressLevel) is not { } page) return [$"page of level {step.progressLevel} for its cells"];
        return areas.Where(area => area.x < 0 || area.y < 0 || area.x + area.width > page.width || area.y + area.height > page.height)
            .Select(area => $"cell {area.x + area.width - 1},{area.y + area.height - 1}");
    }

    QEraseMapData? FirstPageOf(int level)
    {
        if (Tables.GetM3LevelByID(level) is not { } row) return null;
        string name = row._TutorialLevelFile.FirstOrDefault(file => !GameUtils.IsConfigStringNull(file)) ?? row.LevelFile;
        try { return Files.ReadText($"Levels/{name}.json") is { } text ? LevelPages.Read(text, name) : null; }
        catch (FormatException) { return null; }
    }
}
