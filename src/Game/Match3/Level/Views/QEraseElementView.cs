using GameEvents;

namespace QMatch3;

/// <summary>The picture of one piece. It lives in the pool while no piece needs it.</summary>
public abstract class QEraseElementView : QComponentBase, IEraseElementView
{
    const float Opaque = 0.98f;
    const float LiftedScale = 1.15f, LiftSeconds = 0.1f;
    const float BounceDownSeconds = 0.15f, BounceUpSeconds = 0.1f;

    string _template = "";
    QEraseSpliceElementLayer? _elementGroundLayer;
    Sequence? _bounceSequence;
    Tween? _fade;

    public QEraseElement element { get; protected set; } = null!;

    /// <summary>The spring that lets blasts push the piece; some kinds have none.</summary>
    public QEraseElementRigidBody? body { get; private set; }

    /// <summary>The surface that the piece is a part of, for kinds that join over several cells.</summary>
    public QEraseSpliceElementLayer? elementViewLayer => _elementGroundLayer;

    /// <summary>Called when the view is taken from the pool; notes which template it was made from.</summary>
    internal void Begin(string template) => _template = template;

    protected override void OnCreated() => body = Get<QEraseElementRigidBody>();

    /// <summary>True while an animation carries the piece to its place; its falls wait until then.</summary>
    public bool IsFlying { get; set; }

    void IEraseElementView.KindChanged()
    {
        float alpha = Node.Alpha;
        InitElement(element);
        Node.Alpha = alpha;
    }

    public virtual void InitElement(QEraseElement element)
    {
        this.element = element;
        SetAlpha(1);
    }

    /// <summary>Shows the picture of the piece's kind, or nothing for a kind without one.</summary>
    public void SetElementImg(QEraseElement element, Image image)
    {
        Node.SortingOrder = QEraseDefine.ElementLayerToOrder(element.layer, false);
        image.Picture = QEraseElementPool.Instance.PictureOf(element);
        image.Enabled = image.Picture is not null;
    }

    // ---- place

    public static Vector2 CoordinateToPostion(int x, int y) => new QCoordinate(x, y).ToMapPosition();
    public void SetPosition(int x, int y) => SetPosition(CoordinateToPostion(x, y));
    public void SetPosition(Vector2 position) => Node.LocalPosition = position;
    public void SetVisiable(bool visible) => Node.SetActive(visible);

    public void SetGroundLayer(QEraseSpliceElementLayer? layer)
    {
        _elementGroundLayer = layer;
        ShowInGroundLayer(element.coordinate, true);
    }

    public virtual void ShowInGroundLayer(QCoordinate coordinate, bool hasElement) =>
        _elementGroundLayer?.UpdateCoordinate(coordinate.x, coordinate.y, hasElement);

    /// <summary>Lifts the piece a little while it is pressed.</summary>
    public void Lift(bool isLifted)
    {
        if (body is null) return;
        body.content.CutTweens();
        body.content.ScaleTo(isLifted ? LiftedScale : 1, LiftSeconds, isLifted ? Ease.OutBack : Ease.OutQuad);
    }

    // ---- opacity

    public void SetAlpha(float alpha)
    {
        _fade?.Kill();
        _fade = null;
        Node.Alpha = alpha >= Opaque ? 1 : alpha;
    }

    public Tween DoAlpha(float from, float to, float duration)
    {
        SetAlpha(from);
        return _fade = Node.FadeTo(to, duration);
    }

    // ---- landing

    /// <summary>Squashes the piece a little when it lands.</summary>
    public void DoBounce(float targetY, float bounceDown)
    {
        EndBounce();
        Vector2 rest = new(Node.LocalPosition.X, targetY);
        _bounceSequence = new Sequence(Node)
            .Append(Node.LocalMoveFlat(rest - new Vector2(0, bounceDown), BounceDownSeconds, Ease.OutSine))
            .Call(PlayLanding)
            .Append(Node.LocalMoveFlat(rest, BounceUpSeconds, Ease.OutSine));
    }

    public void EndBounce()
    {
        _bounceSequence?.Kill();
        _bounceSequence = null;
    }

    void PlayLanding() => Send(PlaySound.Create("m_drop"));

    /// <summary>The piece has left the board.</summary>
    public void Release()
    {
        ShowInGroundLayer(element.coordinate, false);
        QEraseElementPool.Instance.Put(this, _template);
    }
}
