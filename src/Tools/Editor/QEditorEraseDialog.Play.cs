using GameEvents;
using QMatch3;

namespace QMatch3Editor;

// Trying the page as a real level, by hand or by the bot.
public sealed partial class QEditorEraseDialog
{
    readonly QBotAI _ai = new(successMode: false);
    bool _autoPlay;

    void TryPlay()
    {
        if (!SaveCheck(out QEraseMapData? page)) return;
        SetMode(EditorMode.Play);
        PlayGame(page, GetUsedItems());
    }

    static void PlayGame(QEraseMapData page, string[] boosters)
    {
        QUIManager.Instance.ClearDialogs();
        QAudioManager.Instance.PreloadDefaultMusic(WhereAudioPlay.Game);
        Send(EraseStartGame.CreateEditor(0, page, boosters));
    }

    void PlayMenu()
    {
        using var bar = _gui.Area(playBar);
        if (_gui.Button("返回", 120)) ReturnEdit();
        if (!_gui.Button(_autoPlay ? "自动" : "手动", 120, isLit: _autoPlay)) return;
        _autoPlay = !_autoPlay;
        if (_autoPlay) AIMove();
    }

    void OnWaitForInput()
    {
        if (_autoPlay) AIMove();
    }

    void AIMove()
    {
        if (QEraseManager.Instance.eraseController is not { isWaitingForInput: true } level) return;
        _ai.Init(level.eraseFlow);
        if (_ai.GetMove() is not { } move) return;
        if (move.type == QBotAI.AIMoveType.TAP) level.Tap(move.coFrom);
        else level.Swap(move.coFrom, move.coTo);
    }

    /// <summary>The level tells its end from within its own turn, so it is torn down in the next frame.</summary>
    void OnLevelOver() => Delay(0, ReturnEdit);

    void ReturnEdit()
    {
        SetMode(EditorMode.Edit);
        QUIManager.Instance.ClearDialogs();
        QAudioManager.Instance.StopAudios();
        Send(EraseEndGame.Create());
    }
}
