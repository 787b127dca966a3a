/*
 * Declares the messages for sound, for tips and fades, and for passing on pointer and animation
 * events. PlaySound can be made from a resource name or from a ButtonSound, and both ways end in
 * the same four fields.
 */
namespace GameEvents;

// ---- Sound

[Event]
public partial class PlaySound(string audioName, float volum, Action? callback, bool loop)
{
    /// <summary>
    /// Plays at volume 1, without a callback or looping.
    /// </summary>
    public static PlaySound Create(string audioName) => Create(audioName, 1, null, false);

    /// <summary>
    /// The enum's number is the row ID in the audio table. A missing row or an empty Resource
    /// column gives "", and the event is still made.
    /// </summary>
    public static PlaySound Create(ButtonSound soundType, float volum = 1, Action? callback = null, bool loop = false) =>
        Create(QTableManager.Instance.GetAudioByID((int)soundType)?.Resource ?? "", volum, callback, loop);
}

[Event] public partial class StopSound(string audioName);
[Event] public partial class PauseMusic(bool pause, QAudioLogic.WhereSwitchMusic where);

// ---- Tips, prompts and fades

[Event] public partial class PromptShowTip(string text);                        // translated already
[Event] public partial class CloseTip;
[Event] public partial class PromptShowImage(string text, QCommonPromptLayer.PromptUnit.Callback? callback);

/// <summary>Covers the screen, then passes the callback an action that uncovers it.</summary>
[Event] public partial class ScreenFade(QCommonPromptLayer.ScreenFadeType fadeType, Action<Action> onFadeInFinish, Action? onFadeOutFinish);

[Event] public partial class ScreenFadeState(bool hasScreenFade);               // a property

// ---- Relays

[Event]
public partial class ViewPointerEvent(ViewPointerEvent.EventType eventType, Vector2 data, Node trigger)
{
    public enum EventType { PointerDown, PointerUp, PointerClick, BeginDrag, Drag }
}

[Event] public partial class AniEvent(int valueInt, float valueFloat, string? valueString, object? valueObj);
