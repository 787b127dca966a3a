using QMatch3;

namespace QMatch3Editor;

// The table of wormholes and the tools that fill it.
public sealed partial class QEditorEraseDialog
{
    public const int Default_WormHole_COUNT = 20;

    const int Start = 0, End = 1;
    const int DeleteTool = 0;

    static readonly string[] _wormHoleOperNames = ["起点", "终点"];
    static readonly string[] WormHoleCaptions = ["删除", .. Enumerable.Range(1, Default_WormHole_COUNT).Select(number => $"{number}")];

    /// <summary>Start and end of each pair; an end that isn't placed is the invalid coordinate.</summary>
    readonly QCoordinate[,] wormHoles = new QCoordinate[Default_WormHole_COUNT, 2];

    /// <summary>The pair being placed, from 1, and which of its ends.</summary>
    int _selectedWormHole, _wormHoleOperation;

    /// <summary>The list of pairs is open, below <see cref="_wormHoleButton"/>.</summary>
    bool _isEditingWormHole;
    Node? _wormHoleButton;

    void ClearWormHoles()
    {
        (_selectedWormHole, _wormHoleOperation) = (1, Start);
        _isEditingWormHole = false;
        for (int pair = 0; pair < Default_WormHole_COUNT; pair++) wormHoles[pair, Start] = wormHoles[pair, End] = QCoordinate.invalid;
    }

    void GUIWormHole()
    {
        using var row = _gui.Row("wormHole");
        if (_gui.Button(WormHoleCaptions[_selectedWormHole], 120, _isEditingWormHole)) _isEditingWormHole = !_isEditingWormHole;
        _wormHoleButton = _gui.Last;
        _gui.Space(16);
        _wormHoleOperation = _gui.Toolbar("ends", _wormHoleOperNames, _wormHoleOperation, 260);
    }

    /// <summary>The number that was clicked, or -1.</summary>
    int DropWormHoleList(Node anchor)
    {
        using var list = _gui.DropDown("pairs", anchor, columns: 11);
        int clicked = -1;
        for (int number = 0; number < WormHoleCaptions.Length; number++)
            if (_gui.Button(WormHoleCaptions[number], 80, number == _selectedWormHole)) clicked = number;
        return clicked;
    }

    void OnTouchWormHole(QCoordinate co)
    {
        if (_selectedWormHole == DeleteTool) DeleteWormHoleEnds(co);
        else
        {
            ref QCoordinate end = ref wormHoles[_selectedWormHole - 1, _wormHoleOperation];
            _mapController.RemoveWormHole(end);
            end = co;
        }
        ShowWormHoles();    // the mark that was removed may have lain over another one
    }

    void DeleteWormHoleEnds(QCoordinate co)
    {
        _mapController.RemoveWormHole(co);
        for (int pair = 0; pair < Default_WormHole_COUNT; pair++)
            for (int end = Start; end <= End; end++)
                if (wormHoles[pair, end] == co) wormHoles[pair, end] = QCoordinate.invalid;
    }

    void ShowWormHoles()
    {
        for (int pair = 0; pair < Default_WormHole_COUNT; pair++)
            for (int end = Start; end <= End; end++)
                _mapController.AddWormHole(wormHoles[pair, end], isHead: end == Start, pair);
    }

    /// <summary>Writes the pairs that have two different ends on the page.</summary>
    void SaveWormHoles(QEraseMapData page)
    {
        for (int pair = 0; pair < Default_WormHole_COUNT; pair++)
        {
            (QCoordinate from, QCoordinate to) = (wormHoles[pair, Start], wormHoles[pair, End]);
            if (from != to && from.IsInBox(page.width, page.height) && to.IsInBox(page.width, page.height))
                page.wormHole.Add(new() { from = from, to = to });
        }
    }

    void LoadWormHoles(QEraseMapData page)
    {
        foreach ((int pair, QEraseMapData.CoordinatePair ends) in page.wormHole.Index())
            (wormHoles[pair, Start], wormHoles[pair, End]) = (ends.from, ends.to);
        ShowWormHoles();
    }
}
