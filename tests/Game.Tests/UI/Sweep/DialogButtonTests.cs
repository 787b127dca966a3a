/*
 * Clicks the buttons of a dialog twice in quick succession and reports those that do nothing, lie
 * covered, or open or close the same dialog twice. The test opens the dialog anew for each button,
 * lets ClickTwice judge it, and calls GoHome before the next. GoHome may put a new game into
 * _game, so nothing taken from the old one may be kept across passes.
 */
using QUIEvents;

namespace FernWick.Game.Tests;

public sealed class DialogButtonTests : DialogSweep, IDisposable
{
    TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [MemberData(nameof(WithHome))]
    public void Its_buttons_do_something_and_only_once_on_a_double_click(string id)
    {
        var faults = new List<string>();
        for (int i = 0; ; i++)
        {
            // A click may have closed or changed the dialog, so the index i counts into a fresh
            // list; the loop ends when i passes its last button.
            QGameDialogBase dialog = Open(_game, id);
            if (ButtonsOf(dialog).ElementAtOrDefault(i) is not { } button) break;
            string name = button.Node.Path[(dialog.Node.Path.Length + 1)..];
            faults.AddRange(ClickTwice(dialog, button).Select(fault => $"{name}: {fault}"));
            GoHome();
        }
        AssertNone(faults);
    }

    List<string> ClickTwice(QGameDialogBase dialog, Button button)
    {
        if (!button.HasListener) return ["does nothing"];
        var faults = new List<string>();
        bool isTop = _game.Top == dialog; // the home may have opened something by itself
        if (isTop && button.Node.GetAbove<ScrollView>() is null && WhatCovers(button) is { } cover) faults.Add($"lies under {cover.Path}");

        // Both lists fill while the game runs, so the listening has to start before the clicks.
        List<string> opened = _game.Hear((DialogPush pushed) => $"opens {pushed.dialogName}");
        List<string> closed = _game.Hear((DialogPop popped) => $"closes {popped.dialogName}");
        _game.Click(button.Node.WorldRect.Center).Click(button.Node.WorldRect.Center).Wait(0.5);
        // Two different dialogs opened by the two clicks pass; only the same event heard more than
        // once is a fault.
        faults.AddRange(opened.Concat(closed).CountBy(what => what).Where(same => same.Value > 1).Select(same => $"{same.Key} twice"));
        return faults;
    }

    Node? WhatCovers(Button button)
    {
        Node? top = _game.World.Get<DrawOrder>().TopmostAt(button.Node.WorldRect.Center)?.Node;
        // The topmost node may be a label or picture within the button, so its ancestors are
        // searched too.
        for (Node? node = top; node is not null; node = node.Parent)
            if (node == button.Node) return null;
        return top;
    }

    /// <summary>A button may have left the home, covered it with a video, or asked for the end of the game.</summary>
    void GoHome()
    {
        _game.CloseDialogs().Wait(0.5);
        bool isFree = _game.Top is QMainDialog && !_game.Shows("PracticeAd");
        if (isFree && !_game.World.Get<Platform>().IsQuitting) return;
        _game.Dispose();
        _game = new TestGame();
    }
}
