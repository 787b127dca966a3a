using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace QMatch3;

/// <summary>One piece, in any layer of the board.</summary>
public sealed class QEraseElement
{
    public const int MSG_BUFFER_COUNT = 10;

    /// <summary>Numbers that the rule modules keep on a piece.</summary>
    public enum CommonIntKey
    {
        OPERATED = 0,               // moved by the player in this swap
        PARTTEN_CHECK_TURN = 1,     // the number of the last search that visited the piece
        MATCHING = 2,               // being erased or set off
        PASS_MSG = 3,               // lets every message through
        FALLING = 4,
        GENERATED_THIS_TURN = 5,
        FALL_ENDED = 6,
        LEVEL = 7,
        FALLING_SPEED = 8,
        FALLING_LEN = 9,
        COLOR = 10,                 // colour bits of a rainbow cake
    }

    public sealed class QEraseElementEqualComparer : IEqualityComparer<QEraseElement>
    {
        public bool Equals(QEraseElement? a, QEraseElement? b) => a?._id == b?._id;
        public int GetHashCode(QEraseElement e) => e._id;
    }

    public static readonly QEraseElementEqualComparer EqualityComparer = new();

    // Every thread counts its own pieces: a board lives on the thread that built it.
    [ThreadStatic] static int _Id;

    public IEraseElementView? view;

    int _id;
    QCellShape _shape;
    readonly QDropInfo _dropInfo = new();
    MessageGroups _msgGroupIdBuffer;
    CommonValues _commonInValues;
    QElementName _elementName;
    QTableM3Element.Entry _data;
    QElementGroup _group;
    int _color;
    QCoordinate _coordinate;
    QCoordinate[] _coordinates = [];

    public QEraseElement(QElementName name, QCellShape shape) => Begin(name, shape);

    /// <summary>Resets a pooled piece for reuse.</summary>
    internal void BeginAnew(QElementName name, QCellShape shape)
    {
        view = null;
        param = null;
        isInCell = false;
        _dropInfo.Clear();
        _msgGroupIdBuffer = default;
        _commonInValues = default;
        Begin(name, shape);
    }

    [MemberNotNull(nameof(_data))]
    void Begin(QElementName name, QCellShape shape)
    {
        _id = _Id++;
        _shape = shape;
        SetKind(name);
        energy = QTableManager.Instance.GetGameConfigByID(1)!.M3EnergyBombCapacity;
        SetCommonValue(CommonIntKey.LEVEL, _data.Level);
    }

    public int id => _id;
    public QElementName name => _elementName;
    public QCoordinate coordinate => _coordinate;
    public QCellShape shape => _shape;
    public QDropInfo dropInfo => _dropInfo;
    public bool isInCell { get; set; }
    public int energy { get; set; }

    /// <summary>What the level page says beyond the kind: the colour bits of a rainbow cake.</summary>
    public string? param { get; set; }

    public QElementGroup group => _group;
    public QElementLayer layer => _data.Layer;
    public int level => _data.Level;
    public int width => _data.Width;
    public int height => _data.Height;
    public int color => _color;
    public string resource => _data.Resource;
    public string viewTemplate => _data.ViewTemplate;
    public string groundLayer => _data.GroundLayer;
    public int exploreBlock => _data.ExploreBlock;
    public bool canDrop => _data.CanDrop == 1;
    public bool canSwap => _data.CanSwap == 1;
    public bool canShuffle => _data.CanShuffle == 1;
    public bool canErase => _data.CanErase == 1;
    public bool forzen => _data.Frozen == 1;
    public bool hide_object => _data.HideObject == 1;
    public bool pass_same_level_msg => _data.PassSameLevelMsg == 1;
    public bool pass_neighbor_msg => _data.PassNeighborMsg == 1;
    public bool SpreadBlock => _data.SpreadBlock == 1;

    /// <summary>Puts the lower left cell of the piece at <paramref name="co"/>.</summary>
    public void SetCoordinate(QCoordinate co)
    {
        int columns = width, rows = height;
        _coordinate = co;
        if (columns * rows == 1)
        {
            _coordinates = CellLists.Only(co);
            return;
        }
        _coordinates = new QCoordinate[columns * rows];
        for (int column = 0; column < columns; column++)
            for (int row = 0; row < rows; row++)
                _coordinates[row + column * rows] = new QCoordinate(co.x + column, co.y + row);
    }

    /// <summary>All cells that the piece covers. Not to be changed.</summary>
    public QCoordinate[] GetCoordinates() => _coordinates;

    public string GetGroupString() => QEraseDefine.GetGroupString(group);

    public int GetCommonValue(CommonIntKey key) => _commonInValues[(int)key];
    public void SetCommonValue(CommonIntKey key, int value) => _commonInValues[(int)key] = value;

    /// <summary>Turns the piece into another kind where it stands. Everything that was counted on it stays.</summary>
    public void ReplaceElement(QElementName name)
    {
        if (name == _elementName) return;
        SetKind(name);
        view?.KindChanged();
    }

    /// <summary>Whether the piece still reacts to the group of this message: each group acts on a piece only once.</summary>
    public bool HandleMsg(QEraseMsg msg) => HandleMsgGroup(msg.group_id);

    internal bool HandleMsgGroup(uint group)
    {
        if (group == 0) return true;
        for (int i = 0; i < MSG_BUFFER_COUNT; i++)
        {
            if (_msgGroupIdBuffer[i] == group) return false;
            if (_msgGroupIdBuffer[i] != 0) continue;
            _msgGroupIdBuffer[i] = group;
            return true;
        }
        for (int i = 1; i < MSG_BUFFER_COUNT; i++) _msgGroupIdBuffer[i - 1] = _msgGroupIdBuffer[i];
        _msgGroupIdBuffer[MSG_BUFFER_COUNT - 1] = group;
        return true;
    }

    public override string ToString() => $"{_elementName}{_coordinate}";

    [MemberNotNull(nameof(_data))]
    void SetKind(QElementName name)
    {
        _elementName = name;
        _data = QTableManager.Instance.GetM3ElementByID(name)
            ?? throw new KeyNotFoundException($"Table m3_element has no row '{name}'.");
        _group = _data.Group;
        _color = _data.EraseColor;
    }

    [InlineArray(MSG_BUFFER_COUNT)]
    struct MessageGroups
    {
        uint _first;
    }

    [InlineArray((int)CommonIntKey.COLOR + 1)]
    struct CommonValues
    {
        int _first;
    }
}
