using QMatch3;

namespace QMatch3Editor;

// The second page of the right column: what generators drop, and what gift boxes hold.
public sealed partial class QEditorEraseDialog
{
    public enum DropMenu { GenPos, MagicBox }

    const float CreatorButtonWidth = 200;

    readonly GuiList<DropMenu> _dropMenu = new(("生成点", DropMenu.GenPos), ("神秘礼盒", DropMenu.MagicBox));
    readonly GuiList<CreatorType> _creatorMenu = new(("默认", CreatorType.Default), ("特殊", CreatorType.Special));

    /// <summary>The page's creators; a generator cell names one by its place here.</summary>
    List<CreatorPoint> _dropConfigs = [];
    DropCfgItem[] _magicBoxDropConfig = [];

    /// <summary>The creator that is edited, and that new generator cells get.</summary>
    int _selectedDropIndex;

    /// <summary>The list of creators is open, below <see cref="_creatorButton"/>.</summary>
    bool isEditingDrop;
    Node? _creatorButton;

    int FirstOfChosenKind => CreatorPoint.PerKind * (int)_creatorMenu.GetId();

    void InitDrops()
    {
        _selectedDropIndex = 0;
        isEditingDrop = false;
        _magicBoxDropConfig = [.. QEditorUIBuilder.BuildMagicBoxDropCfg()];
        InitDropConfigs();
    }

    void InitDropConfigs() => _dropConfigs =
    [
        .. from kind in Enum.GetValues<CreatorType>()
           from number in Enumerable.Range(0, CreatorPoint.PerKind)
           select GetCreatorPoint(kind, zeroWeights: number > 0),
    ];

    static CreatorPoint GetCreatorPoint(CreatorType kind, bool zeroWeights)
    {
        List<DropCfgItem> entries = kind switch
        {
            CreatorType.Default => QEditorUIBuilder.BuildDropCfg(),
            CreatorType.Special => QEditorUIBuilder.BuildSpecialDropCfg(),
            _ => throw new ArgumentOutOfRangeException(nameof(kind), $"There is no kind of creator {kind}."),
        };
        return new CreatorPoint([.. entries.Select(entry => zeroWeights ? entry with { weight = "0" } : entry)], kind);
    }

    void DropInfo()
    {
        Tabs("drops", _dropMenu, _gui.Width);
        if (_dropMenu.GetId() == DropMenu.GenPos) GenPosDropInfo();
        else MagicBoxDropInfo();
    }

    /// <summary>The tabs go by place in the list: a loaded page may have a special creator among the first ten.</summary>
    void GenPosDropInfo()
    {
        Tabs("kinds", _creatorMenu, _gui.Width);
        if (_selectedDropIndex / CreatorPoint.PerKind != (int)_creatorMenu.GetId()) _selectedDropIndex = FirstOfChosenKind;
        using (_gui.Box("creator"))
        using (_gui.Row())
        {
            _gui.Label("生成点列表", 250);
            if (_gui.Button(CreatorCaption(_selectedDropIndex), CreatorButtonWidth, isEditingDrop)) isEditingDrop = !isEditingDrop;
            _creatorButton = _gui.Last;
        }
        if (!isEditingDrop) DropWeights(_dropConfigs[_selectedDropIndex].cfg);
    }

    void MagicBoxDropInfo() => DropWeights(_magicBoxDropConfig);

    void DropWeights(DropCfgItem[] entries)
    {
        using var box = _gui.Box("weights");
        using var grid = _gui.Grid("entries", 2);
        foreach (ref DropCfgItem entry in entries.AsSpan())
        {
            using var row = _gui.Row(entry.type.ToString());
            _gui.Label(entry.name, 156, PiecePictures.Of(entry.type));
            entry.weight = _gui.Field("weight", entry.weight, 64);
        }
    }

    string CreatorCaption(int index) => _dropConfigs[index].name + index % CreatorPoint.PerKind;

    /// <summary>A list closes when its button has left the screen.</summary>
    void DrawDropDowns()
    {
        isEditingDrop &= _creatorButton is { IsAlive: true, IsActive: true };
        _isEditingWormHole &= _wormHoleButton is { IsAlive: true, IsActive: true };
        if (isEditingDrop && DropPointList(_creatorButton!) is >= 0 and int index) (_selectedDropIndex, isEditingDrop) = (index, false);
        if (_isEditingWormHole && DropWormHoleList(_wormHoleButton!) is >= 0 and int pair)
            (_selectedWormHole, _isEditingWormHole) = (pair, false);
    }

    /// <summary>The creator that was clicked, or -1.</summary>
    int DropPointList(Node anchor)
    {
        using var list = _gui.DropDown("creators", anchor, columns: 1);
        int clicked = -1;
        for (int index = FirstOfChosenKind; index < FirstOfChosenKind + CreatorPoint.PerKind; index++)
            if (_gui.Button(CreatorCaption(index), CreatorButtonWidth - 12, index == _selectedDropIndex)) clicked = index;
        return clicked;
    }
}
