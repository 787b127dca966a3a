using System.Text;
using FernWick.Engine;

namespace FernWick.Game.Tests;

/// <summary>Opens every dialog over the home, with sample data, and tries what a player would.</summary>
[Collection(nameof(WholeGame))]
public sealed class AllDialogsTests : IDisposable
{
    static readonly (string Name, Vector2 Pixels)[] Shapes = [("16:9", new(1920, 1080)), ("21:9", new(2560, 1080)), ("4:3", new(1024, 768))];

    readonly StringBuilder _faults = new();
    HomeScreen _home = new();

    public void Dispose() => _home.Dispose();

    [Fact]
    public void Each_one_opens_fits_and_closes()
    {
        Assert.True(HomeScreen.Dialogs.Count > 5);
        FillPseudoLanguage();
        foreach (string language in (string[])["EN", "TR"])
        {
            QLocalizationManager.Instance.CurrentLang = language;
            foreach ((string shape, Vector2 pixels) in Shapes)
            {
                _home.World.Root.SizeDelta = new(World.ReferenceHeight * pixels.X / pixels.Y, World.ReferenceHeight);
                foreach (string id in HomeScreen.Dialogs)
                    foreach (string fault in Try(id)) _faults.AppendLine($"{id} {shape} {language}: {fault}");
            }
        }
        Assert.True(_faults.Length == 0, _faults.ToString());
    }

    List<string> Try(string id)
    {
        _home.Exceptions.Clear();
        if (Open(id) is not { } dialog) return ["doesn't open"];
        _home.Wait(1);
        List<string> faults = dialog.IsAlive ? [.. LayoutCheck.FaultsOf(dialog.Node)] : [];
        HomeScreen.Stack.PopDialog(dialog);
        if (!_home.World.StepUntil(() => !dialog.IsAlive, 3, 0.05)) faults.Add("doesn't close");
        _home.GoBack();
        return [.. faults, .. _home.Exceptions];
    }

    QGameDialogBase? Open(string id)
    {
        if (id == "Main_Dialog") return HomeScreen.Stack.FindDialogByName(id);
        if (HomeScreen.Stack.PushDialog(id) is not { } dialog) return null;
        dialog.ShowSample();
        _home.Wait(0.5);
        return dialog;
    }

    // ---- buttons and the back key

    [Fact]
    public void Buttons_do_something_and_only_once_on_a_double_click()
    {
        var pushed = new List<string>();
        foreach (string id in (string[])["Main_Dialog", .. HomeScreen.Dialogs])
            for (int i = 0; TryButton(id, i, pushed); i++) { }
        Assert.True(_faults.Length == 0, _faults.ToString());
    }

    /// <summary>False when the dialog has no more buttons.</summary>
    bool TryButton(string id, int index, List<string> pushed)
    {
        if (Open(id) is not { } dialog) return false;
        if (Buttons(dialog).ElementAtOrDefault(index) is not { } button)
        {
            _home.GoBack();
            return false;
        }

        string name = $"{id}, {button.Node.Path[(dialog.Node.Path.Length + 1)..]}: ";
        if (!button.HasListener) _faults.AppendLine(name + "does nothing");
        else
        {
            _home.Exceptions.Clear();
            pushed.Clear();
            Watch(pushed);
            bool isTop = HomeScreen.Stack.GetTop() == dialog; // the home may have opened something by itself
            if (isTop && button.Node.GetAbove<ScrollView>() is null && WhatCovers(button) is { } cover) _faults.AppendLine($"{name}lies under {cover.Path}");
            _home.Press(button.Node);
            _home.World.Step(0.05);
            _home.Press(button.Node);
            _home.Wait(0.5);
            foreach (var twice in pushed.GroupBy(what => what).Where(same => same.Count() > 1)) _faults.AppendLine($"{name}{twice.Key} {twice.Count()} times");
            foreach (string fault in _home.Exceptions) _faults.AppendLine(name + fault);
        }
        GoOn();
        return true;
    }

    Node? WhatCovers(Button button)
    {
        Node? top = _home.World.Get<DrawOrder>().TopmostAt(button.Node.WorldRect.Center)?.Node;
        for (Node? node = top; node is not null; node = node.Parent)
            if (node == button.Node) return null;
        return top;
    }

    QGameEventComponent? _ear;

    void Watch(List<string> heard)
    {
        _ear?.Node.Destroy();
        _ear = QGameEventComponent.Create(new Node("ear", _home.World.Kept));
        _ear.Listen<QUIEvents.DialogPush>(e => heard.Add($"opens {e.dialogName}"));
        _ear.Listen<QUIEvents.DialogPop>(e => heard.Add($"closes {e.dialogName}"));
    }

    /// <summary>A button may have left the home, or asked for the end of the game.</summary>
    void GoOn()
    {
        _home.GoBack();
        if (HomeScreen.Stack.GetTop() is QMainDialog && !_home.World.Get<Platform>().IsQuitting) return;
        _home.Dispose();
        _home = new HomeScreen();
    }

    /// <summary>Those that can be pressed now, but for the furniture; of rows that are alike the first speaks for all.</summary>
    static IEnumerable<Button> Buttons(QGameDialogBase dialog)
    {
        var buttons = new List<Button>();
        dialog.Node.GetAllBelow(buttons);
        return buttons.Where(button => button is { IsActive: true, Node.Touchable: true } && button.Node.GetAbove<QRoomView>() is null)
            .Where(button => dialog.World.Root.WorldRect.Contains(button.Node.WorldRect.Center))
            .DistinctBy(button => button.Node.Path);
    }

    [Fact]
    public void The_back_key_leaves_each_one()
    {
        foreach (string id in HomeScreen.Dialogs)
        {
            // One without any button goes by itself; between two records the player has to choose.
            if (Open(id) is not { } dialog || !Buttons(dialog).Any() || dialog is QMainDataChangeDialog) continue;
            _home.Wait(3); // some celebrate first
            HomeScreen.Stack.OnBackKey();
            if (!_home.World.StepUntil(() => HomeScreen.Stack.GetTop() != dialog, 3, 0.05)) _faults.AppendLine(id);
            GoOn();
        }
        Assert.True(_faults.Length == 0, "The back key does nothing in:\n" + _faults);
    }

    [Fact]
    public void The_home_has_a_place_for_every_gift()
    {
        var layer = HomeScreen.Stack.Node.GetBelow<QCommonPromptLayer>()!;
        QUserData.ItemType[] gifts = [.. QTableManager.Instance.GetItem().entries.Select(QUserDataUtils.GetSubType).Distinct()
            .Except([QUserData.ItemType.TICKET, QUserData.ItemType.CHALLENGE_STEP, QUserData.ItemType.INVALID])]; // those belong to the weekly challenge
        Assert.True(gifts.Length > 5);
        Assert.All(gifts, type => Assert.NotNull(layer.GetTargetByFlyType(type)));
    }

    // ---- languages

    [Fact]
    public void A_change_of_the_language_reaches_every_text_on_the_screen()
    {
        FillPseudoLanguage();
        HashSet<string> english = [.. QTableManager.Instance.GetString().entries
            .Where(row => row.strCol[(int)QTableString._ID.ID_EN].IndexOfAny(['a', 'e', 'o', 'u']) >= 0).Select(row => row.strCol[(int)QTableString._ID.ID_EN])];
        foreach (string id in HomeScreen.Dialogs)
        {
            if (Open(id) is not { } dialog) continue;
            QLocalizationManager.Instance.CurrentLang = "TR";
            var labels = new List<Label>();
            HomeScreen.Stack.contentTrans.GetAllBelow(labels);
            foreach (Label label in labels)
                if (english.Contains(label.Text)) _faults.AppendLine($"{label.Node.Path}: {label.Text}");
            QLocalizationManager.Instance.CurrentLang = "EN";
            _home.GoBack();
        }
        Assert.True(_faults.Length == 0, "Still English:\n" + _faults);
    }

    /// <summary>English with accents and two fifths more of it, in the place of a language that isn't translated yet.</summary>
    static void FillPseudoLanguage()
    {
        foreach (QTableString.Entry row in QTableManager.Instance.GetString().entries)
            row.strCol[(int)QTableString._ID.ID_TR] = Lengthen(row.strCol[(int)QTableString._ID.ID_EN]);
        QTableManager.Instance.GetStringByID("TID_LANGUAGE_AVAILABLE")!.strCol[(int)QTableString._ID.ID_TR] = "1";
        QLocalizationManager.Instance.Init();
    }

    static string Lengthen(string text)
    {
        var longer = new StringBuilder(text.Replace('a', 'ä').Replace('e', 'é').Replace('o', 'ö').Replace('u', 'ü'));
        for (int left = text.Length * 2 / 5; left > 0; left -= 4) longer.Append(left > 4 ? " ñöx" : "ñ");
        return longer.ToString();
    }
}
