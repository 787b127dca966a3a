namespace FernWick.Game;

/// <summary>Shows on a button of the home what <see cref="QMenuButtonManager"/> keeps about it.</summary>
public sealed class QMainDialogNotifyButton : QComponentBase
{
    Node? _newFeatureObj;

    public QMenuButtonManager.MenuButtonId id;
    public Node? goRedmark;

    protected override void OnCreated()
    {
        QMenuButtonManager.Instance.RegisterButton(id, this);
        if (Node.Get<Button>() is { } button) button.Clicked += OnButtonClick;
    }

    protected override void OnDestroyed() => QMenuButtonManager.Instance.UnregisterButton(id, this);

    void OnButtonClick() => QMenuButtonManager.Instance.SetNewFeature(id, false);

    public void SetNotify(bool notify) => goRedmark?.SetActive(notify);
    public void SetVisible(bool visible) => Node.SetActive(visible);

    /// <summary>Hangs a copy of the mark on the button, once, or takes it away.</summary>
    public void SetNewFeature(bool isNew, Node? template)
    {
        if (!isNew)
        {
            _newFeatureObj?.Destroy();
            _newFeatureObj = null;
        }
        else if (_newFeatureObj is null && template is not null)
        {
            _newFeatureObj = template.Copy(Node);
            _newFeatureObj.SetActive(true);
        }
    }
}
