/*
 * Turns taps and slides on the board into edits of the page. OnEraseAction passes a tap straight
 * to OnTouch, and a slide to StrokeTo, which calls OnTouch for the cells along the way. OnTouch
 * subtracts the board's shift and lets the open layer tab choose the handler, which edits through
 * _mapController or, for wormholes, the table as well. _strokeEnd links the slide events of one
 * stroke until Update clears it on release.
 */
using GameEvents;
using QMatch3;

namespace QMatch3Editor;

// What a click or a stroke does to a cell.
public sealed partial class QEditorEraseDialog
{
    /// <summary>Where the stroke under way has got to.</summary>
    QCoordinate? _strokeEnd;

    void OnEraseAction(EraseAction e)
    {
        if (e.eventType == QEraseActionType.TAP) OnTouch(e.coordinate);
        // A drag that began in a field or a list belongs to that control, also over the board.
        if (e.eventType == QEraseActionType.SLIDE && !World.Get<Pointer>().IsDragging) StrokeTo(e.coordinate);
    }

    /// <summary>A fast drag skips cells between two frames; they are painted too.</summary>
    void StrokeTo(QCoordinate end)
    {
        // Further events within the same cell must not apply the brush again.
        if (end == _strokeEnd) return;
        // The first slide event may come some cells after the press, so the stroke begins where
        // the pointer went down.
        QCoordinate start = _strokeEnd ?? _mapController.eraseMapBoard.input.CellAt(World.Get<Pointer>().PressPosition);
        // A press outside the grid gives no usable start; the stroke then begins at the current
        // cell.
        if (!start.IsInBox(QEditorEraseMapController.GridWidth, QEditorEraseMapController.GridHeight)) start = end;
        // The loop below begins one step past the start, which later events have already painted
        // as their previous end.
        if (_strokeEnd is null) OnTouch(start);
        _strokeEnd = end;

        QCoordinate way = end - start;
        // The longer axis sets the step count, so no step skips a cell. From (2,3) to (6,5) there
        // are 4 steps: (3,3), (4,4), (5,5), (6,5).
        int steps = Math.Max(Math.Abs(way.x), Math.Abs(way.y));
        // A float counter keeps the divisions below from truncating; with zero steps the loop
        // never runs.
        for (float step = 1; step <= steps; step++)
            OnTouch(start + new QCoordinate((int)MathF.Round(way.x * step / steps), (int)MathF.Round(way.y * step / steps)));
    }

    void OnTouch(QCoordinate touched)
    {
        if (_mode == EditorMode.Play || _showTip || _isChecking) return;
        // From here on the cell is counted on the page: with a shift of (0,-2), a touch at (3,4)
        // means (3,6).
        QCoordinate co = touched - _mapOffset;
        switch (_layerMenu.GetId())
        {
            case Editor_Layer.Object: OnTouchObjGroup(co); break;
            case Editor_Layer.WormHole: OnTouchWormHole(co); break;
            case Editor_Layer.Weight: OnTouchWeight(co); break;
            case Editor_Layer.Other: OnTouchOther(co); break;
            case var tab: OnTouchLayer(co, _layerMenus[tab].Layer, _layerMenus[tab].Palette.GetId()); break;
        }
    }

    void OnTouchObjGroup(QCoordinate co)
    {
        if (_objectGroupMenu.GetId() != Editor_Element_Group.RainBowCake)
        {
            _mapController.SetElement(co, ObjectPalette.GetId(), "", QCellShape.CENTER);
            return;
        }
        // One cake carries all its colours as a bit mask in its text. Entries 0 and 2 give Blue |
        // Blue << 2, so the palette's order must follow the order of the flags.
        int colors = (int)RainBowColor.None;
        for (int i = 0; i < ObjectPalette.count; i++)
            if (ObjectPalette.IsSelected(i)) colors |= (int)RainBowColor.Blue << i;
        _mapController.SetElement(co, QElementName.RAINBOW_CAKE, $"{colors}", QCellShape.CENTER);
    }

    void OnTouchLayer(QCoordinate co, QElementLayer layer, QElementName piece)
    {
        // EMPTY erases: on the page it clears just this tab's layer, elsewhere it places NULL.
        QEditorEraseMap map = _mapController.GetMap();
        if (piece != QElementName.EMPTY) _mapController.SetElement(co, piece, null, QCellShape.CENTER);
        else if (co.IsInBox(map.realWidth, map.realHeight)) _mapController.RemoveElement(layer, co, QCellShape.CENTER);
        else _mapController.SetElement(co, QElementName.NULL, null, QCellShape.CENTER); // the queue has no layers
    }

    void OnTouchWeight(QCoordinate co)
    {
        // The position in the list is itself the type that gets stored, so reordering the list
        // changes what a click writes.
        int brush = ChosenWeights.selectedIndex;
        switch (_weightLayerMenu.GetId())
        {
            case WeightMenu.Booster: _mapController.SetItemBoosterType(co, brush); break;
            case WeightMenu.Cell: _mapController.SetCellWeightType(co, brush); break;
            case WeightMenu.Collection: _mapController.SetCollectionWeightType(co, brush); break;
        }
    }

    void OnTouchOther(QCoordinate co)
    {
        QEditorEraseMap map = _mapController.GetMap();
        // The box test comes first, so IsInside is asked only about coordinates within the map's
        // real size.
        if (!co.IsInBox(map.realWidth, map.realHeight) || !map.IsInside(co))
        {
            statusLabel.Text = $"There is no cell at {co}.";
            return;
        }
        switch (_otherLayerMenu.GetId())
        {
            // The drop is stored with both its index and the type its config has at this moment.
            case Editor_Other_Layer.Gen: _mapController.SetDrop(co, _selectedDropIndex, _dropConfigs[_selectedDropIndex].type); break;
            case Editor_Other_Layer.RemoveGen: _mapController.RemoveDrop(co); break;
            case Editor_Other_Layer.CollectionGen: _mapController.SetCollectionDrop(co); break;
            case Editor_Other_Layer.RemoveCollectionGen: _mapController.RemoveCollectionDrop(co); break;
            case Editor_Other_Layer.CollectPoint: _mapController.SetCollectPoint(co); break;
            case Editor_Other_Layer.RemoveCollectPoint: _mapController.RemoveCollectPoint(co); break;
        }
    }
}
