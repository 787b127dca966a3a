using System.Runtime.InteropServices;

namespace QMatch3;

// Delivers messages to the pieces, and carries out their responses.
public sealed partial class QEraseFlow
{
    /// <summary>Every piece on the board that is between two cells, and some that no longer are.</summary>
    internal readonly List<QEraseElement> FallingPieces = [];

    readonly List<QCoordinate> _neighbours = [];
    readonly List<QEraseElement> _removed = [];     // in this turn
    uint _quietSince;
    int _quietSteps;

    public void InsertMsgsToTimeline(IReadOnlyList<QEraseMsg> msgs)
    {
        for (int i = 0; i < msgs.Count; i++) _timelineExecutor.InsertMatchSegment(this, msgs[i]);
    }

    /// <summary>Delivers one message to each of its cells, and tells the pieces around.</summary>
    public void DealOnePattern(QEraseMsg msg, QEraseMsgResponse rsp)
    {
        bool notifyNeighbor = QMsgUtil.ShouldNotifyNeighbor(msg.msg);
        bool notifyOtherLevel = QMsgUtil.ShouldNotifyOtherLv(msg.msg);
        bool isSingle = msg.elements.Length == 1, isHeard = false;
        int color = 0;
        _neighbours.Clear();
        foreach (var co in msg.elements)
        {
            if (_eraseMap.GetCell(co)?.MsgTarget(msg.msg, msg.shape) is not { } receiver) continue;
            QMsgUtil.SendMsg(receiver, msg, this, rsp);
            if (notifyOtherLevel && receiver.pass_same_level_msg) rsp.Pattern(QPatternHelper.SameLevelPattern(co, msg.group_id));
            if (!notifyNeighbor || !receiver.pass_neighbor_msg) continue;
            color = receiver.color;
            isHeard = true;
            if (isSingle) break;
            AddNeighbour(co + QDirection.TOP);
            AddNeighbour(co + QDirection.BOTTOM);
            AddNeighbour(co + QDirection.LEFT);
            AddNeighbour(co + QDirection.RIGHT);
        }
        if (!isHeard) return;
        var notice = QPatternHelper.NeighborPattern(isSingle ? CellLists.Neighbours(msg.elements[0]) : [], msg.group_id, color);
        if (!isSingle) notice.CopyElements(CollectionsMarshal.AsSpan(_neighbours));
        rsp.Pattern(notice);
    }

    /// <summary>Carries out a response, except for the messages that follow: the caller inserts those.</summary>
    /// <param name="newElements">Gets the pieces that came into being, those that replace others last.</param>
    public void PlayRsp(QEraseMsgResponse rsp, List<QEraseElement>? newElements = null)
    {
        _timelineExecutor.NoteChange();
        if (rsp.levelScore != 0) _eraseRuntime.IncreaseLevelScore(rsp.levelScore);
        _eraseRuntime.IncreaseSpecial(rsp.genSpecial, isInBonusMode);
        if (!isInBonusMode && rsp.score != 0 && ChargesEnergy()) _eraseRuntime.IncreaseScore(rsp.score);

        foreach (var block in rsp.blockCells) _timelineExecutor.InsertCellBlockSegmeng(this, block.co, (uint)block.segCount, 0);
        foreach (var e in rsp.erases) Erase(e);
        foreach (var name in rsp.targets) _eraseRuntime.goal.CollectElement(name);
        foreach (var gen in rsp.gens) Generate(gen, rsp, newElements);
        foreach (var modify in rsp.modifes) Modify(modify, rsp, newElements);
        foreach (var anim in rsp.anims) Show(anim);
    }

    /// <summary>One step of falling and refilling. Nothing when nothing moved.</summary>
    public List<QEraseElement>? DropOneSeg()
    {
        if (!_dropEnable) return null;
        var moved = _eraseMap.DropOneSeg();
        if (moved.Count == 0) return null;
        foreach (var e in moved)
        {
            if (isAi) e.dropInfo.Clear();
            else if (e.dropInfo.isGen) _prefinedAnim.DropGen(e, e.dropInfo.currentMove.state == 1);
        }
        return moved;
    }

    /// <summary>
    /// True when the last drop steps found nothing to do and nothing has happened since, so that this step can be skipped.
    /// </summary>
    internal bool SkipDropStep()
    {
        if (_quietSteps < 2 || _quietSince != _timelineExecutor.Changes) return false;
        if (_dropEnable) _eraseMap.SkipDropTurn();
        return true;
    }

    // Two idle steps in a row are needed, because slides from the left and from the right take turns at going first.
    internal void NoteDropStep(bool foundNothing)
    {
        uint now = _timelineExecutor.Changes;
        if (!foundNothing || _dropEnable && _eraseMap.HasDropDelay) _quietSteps = 0;
        else _quietSteps = _quietSince == now ? _quietSteps + 1 : 1;
        _quietSince = now;
    }

    void Erase(QEraseElement e)
    {
        if (_eraseMap.GetElement(e.coordinate, e.layer, e.shape) != e) return;      // gone already, or replaced
        if (e.group == QElementGroup.NORMAL)
        {
            if (QPatternHelper.EnergyBomb(_eraseMap, e) is { } charge) _timelineExecutor.InsertMatchSegment(this, charge);
        }
        else if (isInBonusMode && QEraseDefine.IsSpecialElement(e.group))
        {
            _eraseRuntime.IncreaseBonusScore(QEraseDefine.MagicToCoin(e.name));
            _prefinedAnim.MagicExplored(e);
        }
        if (e.layer == QElementLayer.OBJECT)
            _timelineExecutor.InsertMatchSegment(
                this, QPatternHelper.CreateEraseMsg(QEraseDefine.MSG_OBJECT_LEVEL_ERASE, CellLists.Only(e.coordinate), 0, 0));
        _eraseMap.RemoveElement(e.coordinate, e.layer, e.shape);
        _removed.Add(e);
        _eraseRuntime.goal.CollectElement(e.name);
    }

    void Generate(in QEraseMsgResponse.GenData gen, QEraseMsgResponse rsp, List<QEraseElement>? newElements)
    {
        var layer = QTableManager.Instance.GetM3ElementByID(gen.name)!.Layer;
        if (_eraseMap.GetElement(gen.co, layer, QCellShape.CENTER)?.name == gen.name) return;
        var e = _eraseMap.NewElement(gen.name, QCellShape.CENTER);
        Place(e, gen.co);
        _eraseRuntime.goal.GenerateElement(gen.name);
        gen.callback?.Invoke(e);
        rsp.Animate(gen.onGenerate == null
            ? _prefinedAnim.SimpleGen(e, gen.animDelay)
            : gen.onGenerate(_prefinedAnim, e, gen.animDelay));
        newElements?.Add(e);
    }

    void Modify(in QEraseMsgResponse.ModifyData modify, QEraseMsgResponse rsp, List<QEraseElement>? newElements)
    {
        var requested = modify.element;
        if (modify.toName == requested.name) return;
        var co = requested.coordinate;
        var removed = _eraseMap.RemoveElement(co, requested.layer, requested.shape);
        if (removed != null) _removed.Add(removed);
        var old = removed ?? _eraseMap.GetElementOrEmpty(co, QElementLayer.OBJECT, QCellShape.CENTER) ?? requested;
        var e = _eraseMap.NewElement(modify.toName, requested.shape);
        Place(e, co);
        var anims = modify.onModify == null
            ? _prefinedAnim.SimpleModify(old, e, modify.animDelay)
            : modify.onModify(_prefinedAnim, old, e, modify.animDelay);
        modify.callback?.Invoke(e);
        rsp.Animate(anims);
        newElements?.Add(e);
    }

    // A wide piece stands in each cell that it covers.
    void Place(QEraseElement e, QCoordinate co)
    {
        e.SetCoordinate(co);
        foreach (var covered in e.GetCoordinates()) _eraseMap.SetElement(covered, e, false);
    }

    void AddNeighbour(QCoordinate co)
    {
        if (!_neighbours.Contains(co)) _neighbours.Add(co);
    }

    bool ChargesEnergy() =>
        isEditor || _eraseRuntime.levelId >= QTableManager.Instance.GetGameConfigByID(1)!.M3EnergyOpenLevel;
}
