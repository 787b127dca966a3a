using GameEvents;

namespace QMatch3;

/// <summary>
/// The board as it is seen: a grid for each page of the level, fitted into the room that the level's screen leaves. One cell is 128
/// board units wide on every page.
/// </summary>
public class QEraseMapBoard : QComponentBase
{
    const float PageDistance = QEraseDefine.DEFAULT_MAP_W * QEraseDefine.CELL_SIZE + QEraseDefine.GRID_MAP_GAP;
    const float SlideSeconds = 1, TourSeconds = 0.7f;
    const string SlideSound = "m_multiple_page";

    Node content = null!;
    Vector2 contentBasePos;
    Node? _area;
    Rect _fitted;
    QEraseMapGrid[] mapGrids = [];
    int currentPage;

    public QEraseInputBoard input { get; private set; } = null!;
    public QPredefinedAnim prefinedAnim { get; private set; } = null!;
    public QAnimationPlayer animPlayer { get; private set; } = null!;
    public float contentScale { get; private set; } = 1;

    /// <summary>True while the board slides from one page to another.</summary>
    public bool isMoving { get; private set; }
    public QEraseMapGrid currentMapGrid => mapGrids[currentPage];

    protected override void OnCreated()
    {
        content = Node.Find("content")!;
        animPlayer = Node.Add<QAnimationPlayer>();
        prefinedAnim = new QPredefinedAnim(this, false);
        input = Node.GetBelow<QEraseInputBoard>()!;
        mapGrids = [Node.GetBelow<QEraseMapGrid>()!];
        var pictures = World.Get<Pictures>();
        pictures.Prepare(pictures.Get("Board/NORMAL_A"), keeper: Node);
        pictures.Prepare(pictures.Get("Board/DISH"), keeper: Node);    // loads the atlas page of all wide pieces
    }

    public override void Update(float dt)
    {
        if (_area is { IsAlive: true } && !isMoving && _area.WorldRect != _fitted) FixBoardIntoRect(_area);
    }

    // ---- building

    public void InitMap(QEraseMapData[] pages)
    {
        currentPage = 0;
        QEraseMapGrid first = mapGrids[0];
        mapGrids = new QEraseMapGrid[pages.Length];
        mapGrids[0] = first;
        for (int i = 1; i < pages.Length; i++)
        {
            mapGrids[i] = first.Node.Copy<QEraseMapGrid>();
            mapGrids[i].Init(pages[i]);
            mapGrids[i].Node.SetActive(false);
        }
        first.Init(pages[0]);
        FitInput();
    }

    public void FullFillMap(QEraseMap[] maps)
    {
        for (int i = 0; i < maps.Length; i++) mapGrids[i].FullFillMap(maps[i]);
    }

    /// <summary>
    /// The largest board fits into the area; smaller ones have cells of the same size. It follows when the window changes.
    /// </summary>
    public void FixBoardIntoRect(Node area)
    {
        _area = area;
        _fitted = area.WorldRect;
        contentScale = MathF.Min(_fitted.Height / QEraseDefine.mapHeightInPixel, _fitted.Width / QEraseDefine.mapWidthInPixel);
        content.Scale = new(contentScale);
        content.WorldPosition = _fitted.Center;
        contentBasePos = content.LocalPosition;
    }

    public QEraseElementView? CreateElement(QEraseElement? element) => currentMapGrid.CreateElement(element);

    // ---- places

    public Vector2 Coordinate2Pos(float x, float y) => new Vector2(x + 0.5f, y + 0.5f) * QEraseDefine.CELL_SIZE;
    public Vector2 Coordinate2WordPos(float x, float y) => currentMapGrid.elementRoot.ToWorldPoint(Coordinate2Pos(x, y));
    public Vector2 World2Local(Vector2 position) => currentMapGrid.elementRoot.FromWorld(position);

    public bool IsWorldPosOnBoard(Vector2 position) =>
        new Rect(0, 0, currentMapGrid.width * QEraseDefine.CELL_SIZE, currentMapGrid.height * QEraseDefine.CELL_SIZE)
            .Contains(World2Local(position));

    /// <summary>The corners of the page in the world: lower left, upper left, upper right, lower right.</summary>
    public Vector2[] GetMapBoardRect()
    {
        float w = currentMapGrid.width * QEraseDefine.CELL_SIZE, h = currentMapGrid.height * QEraseDefine.CELL_SIZE;
        Node root = currentMapGrid.elementRoot;
        return [root.ToWorldPoint(Vector2.Zero), root.ToWorldPoint(new(0, h)), root.ToWorldPoint(new(w, h)), root.ToWorldPoint(new(w, 0))];
    }

    public Vector2 GetMapBoardCenter() => Coordinate2Pos((currentMapGrid.width - 1) * 0.5f, (currentMapGrid.height - 1) * 0.5f);
    public Node? GetSpecialCreator(int x, int y) => currentMapGrid.groundView.GetSpecialCreator(x, y);

    // ---- pages

    public void SetCurrentPage(int page)
    {
        currentPage = page;
        for (int i = 0; i < mapGrids.Length; i++)
        {
            mapGrids[i].Node.SetActive(i == page);
            mapGrids[i].Node.LocalPosition = Vector2.Zero;
        }
        FitInput();
    }

    /// <summary>Slides to another page.</summary>
    public void MoveToPage(int page, Action? callback)
    {
        if (page == currentPage) return;
        mapGrids[currentPage].Node.LocalPosition = new(-PageDistance, 0);
        currentPage = page;
        currentMapGrid.Node.LocalPosition = Vector2.Zero;
        currentMapGrid.Node.SetActive(true);

        isMoving = true;
        content.LocalPosition = contentBasePos + new Vector2(contentScale * PageDistance, 0);
        PlaySlide();
        content.LocalMoveFlat(contentBasePos, SlideSeconds, Ease.OutSine).Then(() => FinishMove(page, callback));
    }

    /// <summary>Shows all pages one after the other, and comes back to the first.</summary>
    public void Wander(Action? callback)
    {
        int count = mapGrids.Length;
        for (int i = 0; i < count; i++)
        {
            mapGrids[i].Node.SetActive(true);
            mapGrids[i].Node.LocalPosition = new(i * PageDistance, 0);
        }
        isMoving = true;
        Vector2 last = contentBasePos - new Vector2(contentScale * (count - 1) * PageDistance, 0);
        new Sequence(Node)
            .Interval(1).Call(PlaySlide).Append(content.LocalMoveFlat(last, count * TourSeconds))
            .Interval(0.2f).Call(PlaySlide).Append(content.LocalMoveFlat(contentBasePos, count * TourSeconds))
            .Then(() => FinishMove(0, callback));
    }

    void FinishMove(int page, Action? callback)
    {
        SetCurrentPage(page);
        isMoving = false;
        callback?.Invoke();
    }

    void PlaySlide() => Send(PlaySound.Create(SlideSound));
    void FitInput() => input.Init(currentMapGrid.width, currentMapGrid.height);
}
