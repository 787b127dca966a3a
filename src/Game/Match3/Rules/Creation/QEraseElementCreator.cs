namespace QMatch3;

/// <summary>Decides what kind every new piece of a board is. One for each board.</summary>
public sealed class QEraseElementCreator
{
    public abstract class CreatorItem
    {
        public abstract bool hasJelly { get; }
        public abstract CreatorType creatorType { get; }
        public abstract QElementName RollName();

        /// <summary>The jelly over a new plain piece, or NULL.</summary>
        public abstract QElementName RollJelly();
        public abstract void ClearElementWeight(ReadOnlySpan<QElementName> names);
    }

    public sealed class CreatorNormal : CreatorItem
    {
        readonly QElementName[] _elements;
        readonly int[] _weights;
        readonly int[] _jellyProbability = new int[2];      // percent of JELLY_L1 and JELLY_L2
        readonly CreatorType _creatorType;
        readonly bool _hasJelly;

        public CreatorNormal(QEraseMapData.CreatorData data, QEraseMapExtraData? extraData)
        {
            _creatorType = (CreatorType)data.creatorType;
            _elements = new QElementName[data.elements.Count];
            _weights = new int[data.elements.Count];
            for (int i = 0; i < _elements.Length; i++)
            {
                QElementName name = _elements[i] = Enum.Parse<QElementName>(data.elements[i].k);
                int weight = data.elements[i].v;
                // Only the last entry decides: pages list their jelly after everything else.
                _hasJelly = name is QElementName.JELLY_L1 or QElementName.JELLY_L2;
                if (_hasJelly)
                {
                    _jellyProbability[name - QElementName.JELLY_L1] = weight;
                    continue;
                }
                if (extraData != null && extraData.defaultDropWeightModify.TryGetValue(name, out int modified))
                {
                    RuleLog.Info($"Modify drop {name} {weight}->{modified}");
                    weight = modified;
                }
                _weights[i] = weight;
            }
        }

        public IReadOnlyList<QElementName> elements => _elements;
        public override bool hasJelly => _hasJelly;
        public override CreatorType creatorType => _creatorType;

        public override QElementName RollName() => QEraseRandom.RandomElementByWeight<QElementName>(_elements, _weights);

        public override QElementName RollJelly()
        {
            if (!_hasJelly) return QElementName.NULL;
            if (_jellyProbability[0] >= 1 && QEraseRandom.Range(0, 100) <= _jellyProbability[0]) return QElementName.JELLY_L1;
            if (_jellyProbability[1] >= 1 && QEraseRandom.Range(0, 100) <= _jellyProbability[1]) return QElementName.JELLY_L2;
            return QElementName.NULL;
        }

        public override void ClearElementWeight(ReadOnlySpan<QElementName> names)
        {
            for (int i = 0; i < _elements.Length; i++)
                if (names.Contains(_elements[i])) _weights[i] = 0;
        }
    }

    /// <summary>Makes the things that the player must bring down.</summary>
    public sealed class CreatorCollection(QEraseMapData.CollectionTarget data) : CreatorItem
    {
        readonly QElementName[] _elements = QEraseMapData.ToNames(data.elements);

        public int min { get; } = data.min;
        public int total { get; } = data.total;
        public int droped { get; private set; }
        public bool isEnable { get; } = data.isTarget;
        public bool needDrop => isEnable && droped < total;
        public override bool hasJelly => false;
        public override CreatorType creatorType => CreatorType.Default;

        public void AddDrops(int n) => droped += n;
        public override QElementName RollName() => QEraseRandom.RandomElement<QElementName>(_elements);
        public override QElementName RollJelly() => QElementName.NULL;
        public override void ClearElementWeight(ReadOnlySpan<QElementName> names) { }
    }

    static readonly QElementName[] _elementNames = [QElementName.JAM_BAG1, QElementName.JAM_BAG2, QElementName.JAM_BAG3];

    readonly List<CreatorItem> _creators = [];
    readonly CreatorNormal? _magicBoxCreator;
    readonly CreatorCollection _collectionCreator;
    readonly Dictionary<QCoordinate, int> _genPositions = [];
    readonly HashSet<QCoordinate> _collectionGenPositions;
    readonly Queue<QElementName>[] _prePlacedElements;
    int _jamBagCountLimit;

    public QEraseElementCreator(QEraseMapData mapData, QEraseMapExtraData? extraData)
    {
        for (int i = 0; i < mapData.creators.Count; i++)
            _creators.Add(new CreatorNormal(mapData.creators[i], i == 0 ? extraData : null));
        _collectionCreator = new CreatorCollection(mapData.collectionTarget);
        if (mapData.magicBoxCreator != null) _magicBoxCreator = new CreatorNormal(mapData.magicBoxCreator, null);
        foreach (QEraseMapData.GenPos gen in mapData.genPositions) _genPositions.Add(new QCoordinate(gen.x, gen.y), gen.creator);
        _prePlacedElements = new Queue<QElementName>[mapData.width];
        for (int x = 0; x < mapData.width; x++)
            _prePlacedElements[x] = new Queue<QElementName>(
                x < mapData.prePlacedElement.Count ? mapData.prePlacedElement[x].GetElements() : []);
        _collectionGenPositions = [.. mapData.collectionTarget.genPos];
        _jamBagCountLimit = mapData.jamBagCountLimit;
    }

    /// <summary>The cells where new pieces enter, each with the number of its creator.</summary>
    public IReadOnlyDictionary<QCoordinate, int> genPositions => _genPositions;
    public IReadOnlyList<CreatorItem> creators => _creators;
    public CreatorCollection collectionCreator => _collectionCreator;

    public bool IsGenPosition(QCoordinate co) => _genPositions.ContainsKey(co);
    public bool IsCollectionGenPosition(QCoordinate co) => _collectionGenPositions.Contains(co);
    public bool HasJelly() => _creators.Exists(creator => creator.hasJelly);

    /// <summary>The kind for a cell that the page leaves to chance.</summary>
    public QElementName InitElement(QCoordinate co)
    {
        CreatorItem creator = CreatorOf(co);
        return (creator.creatorType == CreatorType.Special ? _creators[0] : creator).RollName();
    }

    /// <summary>The kind of the next piece that enters at <paramref name="co"/>; no creator when the page has queued it.</summary>
    public QElementName DropElement(QCoordinate co, out CreatorItem? creator)
    {
        creator = null;
        if (_prePlacedElements[co.x].TryDequeue(out QElementName queued) && QEraseDefine.IsFixedElement(queued)) return queued;
        if (_jamBagCountLimit == 0) ClearJamBagWeights();
        creator = CreatorOf(co);
        return CheckJamBag(creator.RollName());
    }

    public QElementName RollJelly(QCoordinate co) => CreatorOf(co).RollJelly();

    /// <summary>What a gift box holds.</summary>
    public QElementName GiftBoxDrop()
    {
        if (_jamBagCountLimit == 0) ClearJamBagWeights();
        return CheckJamBag(_magicBoxCreator!.RollName());
    }

    public void ClearJamBagWeights()
    {
        foreach (CreatorItem creator in _creators) creator.ClearElementWeight(_elementNames);
    }

    /// <summary>Counts a jam bag against the limit of the page.</summary>
    public QElementName CheckJamBag(QElementName kind)
    {
        if (kind is >= QElementName.JAM_BAG1 and <= QElementName.JAM_BAG3) _jamBagCountLimit--;
        return kind;
    }

    CreatorItem CreatorOf(QCoordinate co) => _creators[_genPositions.GetValueOrDefault(co)];
}
