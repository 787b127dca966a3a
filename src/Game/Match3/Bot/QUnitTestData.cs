using System.Text.Json;

namespace QMatch3;

/// <summary>A scripted check as it stands in its file: a page, what is done on it, and what must be true then.</summary>
public sealed class QUnitTestData
{
    public enum ActionType { Move = 0, Tap = 1 }
    public enum GoalType { Success = 0, ElementCount = 1 }

    public sealed class TestAction
    {
        public string? actionName;
        public QCoordinate from;
        public QCoordinate to;
        public ActionType action;
    }

    public sealed class TestGoal
    {
        public string? typeName;
        public string? elementName;
        public int elementCount;
        public GoalType type;
        public QElementName element;
    }

    /// <summary>The page's file, beside that of the script.</summary>
    public string? levelName;

    public string? description;

    /// <summary>Pieces fall and new ones come in.</summary>
    public bool canDrop;

    public TestAction[]? actions;
    public TestGoal[]? goals;

    static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    public static QUnitTestData Read(string text)
    {
        var script = JsonSerializer.Deserialize<QUnitTestData>(text.TrimStart('\uFEFF'), Format)
            ?? throw new FormatException("There is no script.");
        script.Init();
        return script;
    }

    /// <summary>Turns the names of a script just read into values.</summary>
    public void Init()
    {
        foreach (var action in actions ?? []) action.action = Enum.Parse<ActionType>(action.actionName!, true);
        foreach (var goal in goals ?? [])
        {
            goal.type = Enum.Parse<GoalType>(goal.typeName!, true);
            if (!string.IsNullOrEmpty(goal.elementName)) goal.element = Enum.Parse<QElementName>(goal.elementName, true);
        }
    }
}
