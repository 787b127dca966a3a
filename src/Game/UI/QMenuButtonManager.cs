namespace FernWick.Game;

/// <summary>
/// Keeps which buttons of the home show, and their marks. Features set them at any time; a button that appears later takes over
/// what is stored.
/// </summary>
public sealed class QMenuButtonManager
{
    public enum MenuButtonId { MONTHLY, SEVEN_DAYS, MAIL, DAILYTASK, WEEKLY_CHALLENGE }

    public sealed class ButtonState
    {
        public bool visible, notify, newFeature;
        public QMainDialogNotifyButton? button;
    }

    readonly Dictionary<MenuButtonId, ButtonState> _menuStateMap = [];
    Node? newFeatureObj, _mainMenuRedPoint;

    public static QMenuButtonManager Instance => World.Current.Get<QMenuButtonManager>();

    public bool menuNotify { get; private set; }
    public bool menuNewFeature { get; private set; }

    /// <summary>The red point of the main menu.</summary>
    public Node? mainMenuRedPoint
    {
        get => _mainMenuRedPoint;
        set
        {
            _mainMenuRedPoint = value;
            SaveMenuNotify();
        }
    }

    public ButtonState GetState(MenuButtonId id)
    {
        if (!_menuStateMap.TryGetValue(id, out ButtonState? state)) _menuStateMap[id] = state = new ButtonState();
        return state;
    }

    public ButtonState SetVisible(MenuButtonId id, bool visible)
    {
        ButtonState state = GetState(id);
        if (state.visible == visible) return state;
        state.visible = visible;
        state.button?.SetVisible(visible);
        return state;
    }

    public ButtonState SetNotify(MenuButtonId id, bool notify)
    {
        ButtonState state = GetState(id);
        if (state.notify == notify) return state;
        state.notify = notify;
        state.button?.SetNotify(notify);
        if (notify && id == MenuButtonId.MAIL) menuNotify = true;
        if (!notify && GetOneNotifyItem() is null) menuNotify = false;
        SaveMenuNotify();
        return state;
    }

    public ButtonState SetNewFeature(MenuButtonId id, bool isNew)
    {
        ButtonState state = GetState(id);
        if (state.newFeature == isNew) return state;
        state.newFeature = isNew;
        state.button?.SetNewFeature(isNew, newFeatureObj);
        if (isNew && id == MenuButtonId.MAIL)
        {
            menuNewFeature = true;
            SaveMenuNotify();
        }
        return state;
    }

    public ButtonState? GetOneNotifyItem() => _menuStateMap.Values.FirstOrDefault(s => s.notify);

    public void RegisterButton(MenuButtonId id, QMainDialogNotifyButton button)
    {
        ButtonState state = GetState(id);
        state.button = button;
        button.SetNotify(state.notify);
        button.SetVisible(state.visible);
        button.SetNewFeature(state.newFeature, newFeatureObj);
    }

    /// <summary>A button that a newer one has replaced changes nothing.</summary>
    public void UnregisterButton(MenuButtonId id, QMainDialogNotifyButton button)
    {
        ButtonState state = GetState(id);
        if (state.button == button) state.button = null;
    }

    /// <summary>The player has opened the main menu and seen it all.</summary>
    public void ClearMenuState()
    {
        menuNotify = menuNewFeature = false;
        SaveMenuNotify();
    }

    public void SetNewFeatureObj(Node? mark)
    {
        newFeatureObj = mark;
        if (mark is null) return;
        mark.SetActive(menuNewFeature);
        foreach (ButtonState state in _menuStateMap.Values)
            if (state.newFeature) state.button?.SetNewFeature(true, mark);
    }

    void SaveMenuNotify()
    {
        if (mainMenuRedPoint is { IsAlive: true }) mainMenuRedPoint.SetActive(menuNotify);
        if (newFeatureObj is { IsAlive: true }) newFeatureObj.SetActive(menuNewFeature);
    }
}
