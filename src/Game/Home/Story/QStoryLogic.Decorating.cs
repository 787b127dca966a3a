using GameEvents;

namespace FernWick.Game;

/// <summary>A story that a choice of furniture starts waits until the player has seen the new piece in its place.</summary>
public sealed partial class QStoryLogic
{
    /// <summary>Which of several stories comes first: the one about the new piece, then those about its room and the next.</summary>
    enum Urgency { Furniture, Beauty, NewRoom }

    readonly PriorityQueue<Action, Urgency> _afterDecorating = new();
    bool _isChoosingStyle, _isChangeShowing;

    void ListenToDecorating()
    {
        Listen<AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility>(e =>
            SetDecorating(e.decorationSelectPanelVisible, _isChangeShowing));
        Listen<QGH_ProtectMainDialogFromInterrupting>(e => SetDecorating(_isChoosingStyle && !e.protecting, e.protecting));
        Listen<QGH_MainDialogDestroyed>(_ => SetDecorating(false, false));
    }

    void AfterDecorating(Urgency urgency, Action trigger)
    {
        _afterDecorating.Enqueue(trigger, urgency);
        SetDecorating(_isChoosingStyle, _isChangeShowing);
    }

    void SetDecorating(bool isChoosing, bool isShowing)
    {
        (_isChoosingStyle, _isChangeShowing) = (isChoosing, isShowing);
        while (!_isChoosingStyle && !_isChangeShowing && _afterDecorating.TryDequeue(out Action? trigger, out _)) trigger();
    }
}
