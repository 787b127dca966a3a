namespace QMatch3;

/// <summary>
/// One page of a level: its ground, and the roots below which pieces and effects lie. Cell 0, 0 begins at the roots' origin.
/// </summary>
public sealed class QEraseMapGrid : Component
{
    readonly Dictionary<string, QEraseSpliceElementLayer> elementGroundLayer = [];

    public QEraseGroundView groundView = null!;

    public int width { get; private set; }
    public int height { get; private set; }
    public Node elementRoot { get; private set; } = null!;
    public Node effectRoot { get; private set; } = null!;
    public Node groundLayerRoot { get; private set; } = null!;

    protected override void OnCreated()
    {
        elementRoot = new Node("elementRoot", Node) { SortingLayer = SortingLayer.Element };
        effectRoot = new Node("effectRoot", Node) { SortingLayer = SortingLayer.Effect };
        groundLayerRoot = new Node("groundLayerRoot", Node) { SortingLayer = SortingLayer.Element };
    }

    public void Init(QEraseMapData page)
    {
        groundView.Init(page);
        InitRoot(page.width, page.height);
    }

    public void InitRoot(int w, int h)
    {
        (width, height) = (w, h);
        elementRoot.LocalPosition = effectRoot.LocalPosition = groundLayerRoot.LocalPosition =
            new Vector2(-w, -h) * (QEraseDefine.CELL_SIZE / 2);
    }

    /// <summary>Shows everything that the rules have put on the page, and gives the pieces.</summary>
    public List<QEraseElement> FullFillMap(QEraseMap map)
    {
        var drawn = new List<QEraseElement>();
        foreach (QElementLayer layer in map.mapLayers)
            for (int x = 0; x < map.width; x++)
                for (int y = 0; y < map.height; y++)
                {
                    if (map.GetElement(new QCoordinate(x, y), layer, QCellShape.CENTER) is not { } element
                        || element.coordinate != new QCoordinate(x, y)) continue;
                    CreateElement(element);
                    drawn.Add(element);
                }

        foreach ((QCoordinate co, int number) in map.creator.genPositions)
            if (map.creator.creators[number] is QEraseElementCreator.CreatorNormal { creatorType: CreatorType.Special } creator)
                groundView.AddSpecialGenPos(co.x, co.y, creator);
        foreach ((QCoordinate exit, QCoordinate entrance) in map.wormHoleConnect)
        {
            groundView.AddWormHole(entrance.x, entrance.y, isHead: true);
            groundView.AddWormHole(exit.x, exit.y, isHead: false);
        }
        return drawn;
    }

    public QEraseElementView? CreateElement(QEraseElement? element)
    {
        if (element is null) return null;
        if (element.view is QEraseElementView known) return known;

        QEraseElementView view = QEraseElementPool.Instance.Get(element.viewTemplate, elementRoot);
        view.InitElement(element);
        view.Node.Name = NameOf(element.name);
        view.SetPosition(element.coordinate.x, element.coordinate.y);
        view.SetGroundLayer(GroundLayerOf(element));
        element.view = view;
        return view;
    }

    QEraseSpliceElementLayer? GroundLayerOf(QEraseElement element)
    {
        string name = element.groundLayer;
        if (name.Length == 0) return null;
        if (elementGroundLayer.TryGetValue(name, out QEraseSpliceElementLayer? known)) return known;
        QEraseSpliceElementLayer layer = QEraseElementPool.Instance.GetElementGroundLayer(name, groundLayerRoot);
        layer.Init(width, height, element.layer);
        return elementGroundLayer[name] = layer;
    }

    static readonly string[] Names = Enum.GetNames<QElementName>();
    static string NameOf(QElementName name) => Names[(int)name];
}
