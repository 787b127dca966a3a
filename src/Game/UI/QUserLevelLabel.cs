using System.Globalization;

namespace FernWick.Game;

/// <summary>Shows the level of the player, alone or within a text.</summary>
public sealed class QUserLevelLabel : QComponentBase
{
    /// <summary>The label; without one, that on the same node.</summary>
    public Label? label;

    /// <summary>The id of a text with a place for the number; empty: the number alone.</summary>
    public string usedTid = "";

    protected override void OnCreated() => label ??= Node.Get<Label>();

    protected override void OnStarted()
    {
        ShowRecord();
        Listen<GameEvents.UserDataLoaded>(_ => ShowRecord());
        Listen<UserDataProps.Level>(e => SetLevel(e.level));
    }

    void ShowRecord()
    {
        if (QGameRuntime.Instance?.userData is { } record) SetLevel(record.GetLevel());
    }

    public void SetLevel(int level)
    {
        if (label is null) return;
        if (usedTid.Length > 0) QLocalizeLabel.SetText(label, usedTid, level);
        else label.Text = level.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Shows the name of the player as it was typed.</summary>
public sealed class QUserNameLabel : QComponentBase
{
    protected override void OnStarted()
    {
        if (Node.Get<Label>() is not { } label) return;
        label.Tags = false;
        Listen<UserDataProps.Name>(e => label.Text = e.name);
    }
}
