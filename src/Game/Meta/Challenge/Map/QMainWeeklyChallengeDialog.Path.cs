/*
 * Builds the row of stops from the node list, moves the marker along it and scrolls the picture
 * behind. CreatePath runs once and hooks up the events; LoadBackground, BuildNodes and UpdateNodes
 * then follow in that order whenever the dialog is initialised. The index in _mapNodeList equals
 * the player's position, which may also lie one past the end when all stops are passed.
 */
using System.Collections;
using Reason = FernWick.Game.QChallengeChangePositionReason;

namespace FernWick.Game;

// The part of the screen that scrolls: the picture, the stops and the marker.
public sealed partial class QMainWeeklyChallengeDialog
{
    const float HazeSeconds = 0.25f;

    public MapViewport viewport = null!;
    public ScrollView scrollRect = null!;
    public Node challengeMapRoot = null!, mapRoot = null!, haze = null!;
    public Node levelProto = null!, giftBoxProto = null!, finalGiftBoxProto = null!;
    public QMapPath path = null!;
    public MapMarker marker = null!;

    readonly List<QWeeklyNodeBase> _mapNodeList = [];
    QChallengeMap? _challengeMap;

    void CreatePath()
    {
        foreach (Node proto in (Node[])[levelProto, giftBoxProto, finalGiftBoxProto]) proto.SetActive(false);
        scrollRect.Moved += MoveBackground;
        // Subscribed before MoveBackground, because handlers run in order and the background must
        // read the offset after it has been cut to the new range.
        viewport.Resized += () => scrollRect.Offset = Vector2.Min(scrollRect.Offset, scrollRect.Range);
        viewport.Resized += MoveBackground;
    }

    void LoadBackground()
    {
        // Fitted first, so that the map is made and the stops are scrolled to at the window's real
        // scale.
        viewport.Fit();
        if (_challengeMap is null && Templates.Exists(QChallengeHelper.BUNDLE_PATH))
            _challengeMap = Templates.Make<QChallengeMap>(QChallengeHelper.BUNDLE_PATH, challengeMapRoot);
    }

    /// <summary>Takes away the haze that hides the map until all its layers have loaded. It fades if it was seen at all.</summary>
    IEnumerator LiftHaze(Reason? hiddenStep)
    {
        while (PictureWait is not null) yield return null;
        // Tested once, after the picture wait: layers that are still loading now mean a fade,
        // otherwise the haze goes at once.
        bool isSeen = _challengeMap is { IsLoaded: false };
        while (_challengeMap is { IsLoaded: false }) yield return null;
        if (hiddenStep is { } reason) UpdateNodes(Challenge.position, reason);
        if (isSeen) haze.FadeTo(0, HazeSeconds).Then(() => haze.SetActive(false));
        else haze.SetActive(false);
    }

    void MoveBackground() => _challengeMap?.SetRatio(scrollRect.NormalizedPosition.X);

    void BuildNodes(IReadOnlyList<QChallengeNode> nodeList)
    {
        foreach (QWeeklyNodeBase old in _mapNodeList) old.Node.Destroy();
        _mapNodeList.Clear();

        List<Vector2> points = path.GetNodePositions(nodeList.Count, mapRoot);
        for (int i = 0; i < nodeList.Count; i++)
        {
            bool isLevel = nodeList[i].type == QChallengeNode.NodeType.LEVEL;
            // With ten stages the list has twelve nodes: index 5 is a common box and index 11 the
            // final one. A list that ends in a stage gets no final box.
            Node stop = (isLevel ? levelProto : i == nodeList.Count - 1 ? finalGiftBoxProto : giftBoxProto).Copy(mapRoot);
            stop.Name = isLevel ? $"stage{nodeList[i].id}" : $"box{nodeList[i].id}";
            stop.SetActive(true);
            stop.LocalPosition = points[i];
            _mapNodeList.Add(stop.Get<QWeeklyNodeBase>()!);
            // Position 0 is a mere starting look; the caller must follow with UpdateNodes to show
            // the real one.
            _mapNodeList[i].Init(0, nodeList[i]);
        }
        marker.Node.MoveToFront();
    }

    void UpdateNodes(int position, Reason reason)
    {
        foreach (QWeeklyNodeBase stop in _mapNodeList) stop.UpdatePosition(position, reason);
        // A position past the last stop finds nothing here, which hides the play button, as a gift
        // box does.
        QChallengeNode? current = _mapNodeList.ElementAtOrDefault(position)?.nodeData;
        ShowPlayButton(current is { type: QChallengeNode.NodeType.LEVEL, id: var stage } ? stage : null);
        UpdateRoomButton();

        marker.Node.SetActive(_mapNodeList.Count > 0);
        if (_mapNodeList.Count == 0) return;
        int index = Math.Clamp(position, 0, _mapNodeList.Count - 1);
        // The marker hops only onto a stop that exists. After the last of twelve stops the
        // position is 12 but the index is held at 11, so it just sits there.
        if (QWeeklyNodeBase.IsStepForward(reason) && index == position && index > 0)
            marker.Hop(_mapNodeList[index - 1], _mapNodeList[index]);
        else marker.SitOn(_mapNodeList[index]);
        if (reason != Reason.GIFT_OPEN) ScrollTo(_mapNodeList[index]);
    }

    void ScrollTo(QWeeklyNodeBase stop)
    {
        // Puts the stop in the middle of the window: at x 1000 in a window 600 wide the offset is
        // 700, then held within the scroll range.
        float left = stop.Node.LocalPosition.X - scrollRect.Node.Size.X / 2;
        scrollRect.Offset = new(Math.Clamp(left, 0, scrollRect.Range.X), 0);
        MoveBackground();
    }
}
