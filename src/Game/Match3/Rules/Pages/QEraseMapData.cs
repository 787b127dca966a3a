namespace QMatch3;

/// <summary>
/// One page of a level as its file holds it: layout, refill, goals and limit of one board. What a file leaves out keeps
/// the value given here.
/// </summary>
public sealed class QEraseMapData
{
    public const int MAP_VERSION = 3;

    public int version = MAP_VERSION;
    public int width = QEraseDefine.DEFAULT_MAP_W;
    public int height = QEraseDefine.DEFAULT_MAP_H;
    public QMapMode mode = QMapMode.MOVE;

    /// <summary>Moves or seconds.</summary>
    public int limit = 25;

    /// <summary>For the level editor: the goal of bubbles was typed in, not counted.</summary>
    public bool manualCount;
    public List<LayerData> layers = [];

    /// <summary>For each column what falls in first.</summary>
    public List<PrePlaceList> prePlacedElement = [];

    /// <summary>What falls in. The first one also serves every cell that names none.</summary>
    public List<CreatorData> creators = [];

    /// <summary>What gift boxes hold.</summary>
    public CreatorData? magicBoxCreator;

    /// <summary>Jam bags that may still fall in; negative for any number.</summary>
    public int jamBagCountLimit = -1;
    public List<GenPos> genPositions = [];
    public List<Target> targets = [];
    public CollectionTarget collectionTarget = new();
    public List<CoordinatePair> wormHole = [];
    public ItemBoosterConfig itemBoosterConfig = new(0, 0, 0);
    public ItemBoosterConfig cellWeightConfig = new(10, 1, 0);
    public ItemBoosterConfig collectionWeightConfig = new(10, 1, 0);

    /// <summary>The pieces of one layer, row by row from the lowest.</summary>
    public sealed class LayerData
    {
        public string layer = "";
        public List<string> elements = [];

        /// <summary>A parameter for each piece, or nothing at all.</summary>
        public List<string?>? eleParams;

        public QElementName[] GetElements() => ToNames(elements);
    }

    public sealed class PrePlaceList
    {
        public List<string> elements = [];

        public PrePlaceList() { }
        public PrePlaceList(List<string> elements) => this.elements = elements;

        public QElementName[] GetElements() => ToNames(elements);
    }

    public sealed class CreatorData
    {
        public List<KeyValue> elements = [];
        public int creatorType;
    }

    /// <summary>A kind and its weight; for jelly the chance in percent.</summary>
    public sealed class KeyValue
    {
        public string k = "";
        public int v;

        public KeyValue() { }
        public KeyValue(string k, int v) => (this.k, this.v) = (k, v);
    }

    /// <summary>A cell where new pieces enter, and the creator that makes them.</summary>
    public sealed class GenPos
    {
        public int x;
        public int y;
        public int creator;

        public GenPos() { }
        public GenPos(int x, int y, int creator) => (this.x, this.y, this.creator) = (x, y, creator);
    }

    public sealed class Target
    {
        public string name = "";
        public int count;
    }

    /// <summary>The things that the player must bring down.</summary>
    public sealed class CollectionTarget
    {
        public bool isTarget;
        public int total;

        /// <summary>How many the board holds at a time while more are to come.</summary>
        public int min;
        public List<string> elements = [];
        public List<QCoordinate> genPos = [];
        public List<QCoordinate> collectPos = [];
    }

    /// <summary>A wormhole: what falls into one end leaves at the other.</summary>
    public struct CoordinatePair
    {
        public QCoordinate from;
        public QCoordinate to;
    }

    /// <summary>Weights of all cells: a common one, and two lists of exceptions.</summary>
    public struct ItemBoosterConfig(int normal, int special1, int special2)
    {
        public int normal = normal;
        public int special1 = special1;
        public int special2 = special2;
        public List<QCoordinate> special1Cells = [];
        public List<QCoordinate> special2Cells = [];

        public ItemBoosterConfig() : this(0, 0, 0) { }
    }

    /// <summary>Brings an older page up to date.</summary>
    public void VersionFix()
    {
        if (version > 2) return;
        version = MAP_VERSION;
        if (IsJamLevel()) FixJamTarget();
    }

    public List<string>? GetLayer(QElementLayer layer) => FindLayer(layer)?.elements;

    public QElementLayer[] GetAllLayers() => [.. layers.Select(data => Enum.Parse<QElementLayer>(data.layer))];

    public QElementName GetElement(QCoordinate co) => co.IsInBox(width, height)
        ? Enum.Parse<QElementName>(GetLayer(QElementLayer.OBJECT)![co.x + width * co.y])
        : QElementName.NULL;

    public bool IsJamLevel() => HasTarget(QLvTarget.JAM);
    public bool IsCoinLevel() => HasTarget(QLvTarget.COIN);

    /// <summary>The goal of jam is every cell that has none yet.</summary>
    public void FixJamTarget()
    {
        List<string> objects = GetLayer(QElementLayer.OBJECT)!;
        List<string> ground = GetLayer(QElementLayer.SAND)!;
        int count = 0;
        for (int i = 0; i < objects.Count; i++)
            if (objects[i] != nameof(QElementName.NULL) && objects[i] != nameof(QElementName.AIR) && ground[i] != nameof(QElementName.JAM))
                count++;
        foreach (Target target in targets)
            if (target.name == nameof(QLvTarget.JAM)) target.count = count;
    }

    internal LayerData? FindLayer(QElementLayer layer)
    {
        string name = layer.ToString();
        return layers.Find(data => data.layer == name);
    }

    internal bool HasTarget(QLvTarget target)
    {
        string name = target.ToString();
        return targets.Exists(data => data.name == name);
    }

    internal static QElementName[] ToNames(List<string> texts) => [.. texts.Select(text => Enum.Parse<QElementName>(text))];
}
