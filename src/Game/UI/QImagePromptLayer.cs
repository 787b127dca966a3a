namespace FernWick.Game;

/// <summary>Shows pictures of praise, one after the other. Each is a child of the layer, found by its name.</summary>
public sealed class QImagePromptLayer : QComponentBase
{
    readonly Queue<QCommonPromptLayer.PromptUnit> _promptTextQueue = [];
    Node? target;

    protected override void OnCreated()
    {
        foreach (Node child in Node.Children) child.SetActive(false);
    }

    protected override void OnStarted() =>
        Listen<GameEvents.PromptShowImage>(e => _promptTextQueue.Enqueue(new(e.text, e.callback)));

    public override void Update(float dt)
    {
        if (_promptTextQueue.Count > 0 && target is not { ActiveSelf: true }) ShowText(_promptTextQueue.Dequeue());
    }

    public void ShowText(QCommonPromptLayer.PromptUnit unit)
    {
        target = Node.Find(unit.text);
        if (target is not { } picture) return;
        picture.SetActive(true);
        Delay(4, () =>
        {
            picture.SetActive(false);
            unit.callback?.Invoke(unit.text);
        });
    }
}
