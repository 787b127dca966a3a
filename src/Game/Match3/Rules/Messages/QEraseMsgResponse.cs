/*
 * Gathers the outcome of one message or swap: animations, follow-up messages, pieces to erase,
 * change or create, held cells, goals and scores. Each writing method adds its entry and returns
 * the same object, so that a reaction can be one chain of calls. Several steps may write to one
 * response, so erasures, creations and changes are checked for repeats, while the other lists keep
 * whatever they are given. The board itself is not touched here. Reuse empties the object before
 * it serves again.
 */
namespace QMatch3;

/// <summary>What a message or a swap has decided. Reactions only write it down; the flow then carries it out.</summary>
public sealed class QEraseMsgResponse : IEraseReusableItem
{
    /// <summary>Builds what is shown while a piece becomes another one.</summary>
    public delegate IEraseAnim?[]? ModifyElement(IBoardAnimations anims, QEraseElement oldElement, QEraseElement newElement, float delay);

    /// <summary>Builds what is shown while a piece comes into being.</summary>
    public delegate IEraseAnim?[]? GenElement(IBoardAnimations anims, QEraseElement element, float delay);

    /// <summary>
    /// INVAILD is 0 and therefore also what a fresh response says: unless a reaction calls
    /// SwapReversible or SwapIrreversible, the result is the same as after SwapBack.
    /// </summary>
    public enum SwapType { INVAILD = 0, REVERSIBLE = 1, IRREVERSIBLE = 2 }

    /// <param name="animDelay">In seconds.</param>
    public readonly record struct ModifyData(
        QEraseElement element, QElementName toName, float animDelay, ModifyElement? onModify, Action<QEraseElement>? callback);

    /// <param name="animDelay">In seconds.</param>
    public readonly record struct GenData(
        QCoordinate co, QElementName name, float animDelay, GenElement? onGenerate, Action<QEraseElement>? callback);

    /// <summary>
    /// segCount is in ticks, unlike the delays of ModifyData and GenData, which are in seconds.
    /// </summary>
    public readonly record struct BlockCellData(QCoordinate co, int segCount);

    /// <summary>
    /// These lists live as long as the object and are handed out uncopied by the properties.
    /// Whoever holds one past Reuse finds it empty or filled with another outcome.
    /// </summary>
    readonly List<IEraseAnim> _anims = [];
    readonly List<QEraseMsg> _patterns = [];
    readonly List<QEraseElement> _erases = [];
    readonly List<ModifyData> _modifes = [];
    readonly List<GenData> _gens = [];
    readonly List<BlockCellData> _blockCells = [];
    readonly List<QElementName> _collectTarget = [];
    int _score;
    int _levelScore;
    int _genSpecial;
    SwapType _swapType;
    bool _isSpecialSwap;

    public List<IEraseAnim> anims => _anims;

    /// <summary>The messages that follow. Whoever plays the response inserts them afterwards.</summary>
    public List<QEraseMsg> patterns => _patterns;

    /// <summary>The pieces that go, each once, in the order in which they were named.</summary>
    public List<QEraseElement> erases => _erases;

    public List<ModifyData> modifes => _modifes;
    public List<GenData> gens => _gens;
    public List<BlockCellData> blockCells => _blockCells;

    /// <summary>Goals that were served without a piece leaving the board.</summary>
    public List<QElementName> targets => _collectTarget;

    public int score => _score;
    public int levelScore => _levelScore;
    public int genSpecial => _genSpecial;
    public SwapType swapType => _swapType;
    public bool isSpecialSwap => _isSpecialSwap;

    public QEraseMsgResponse Animate(IEraseAnim? anim)
    {
        if (anim != null) _anims.Add(anim);
        return this;
    }

    /// <summary>
    /// Both the array and its entries may be null, since a view may have nothing to show; the
    /// single overload drops the null entries.
    /// </summary>
    public QEraseMsgResponse Animate(IEraseAnim?[]? anims)
    {
        if (anims != null) foreach (var anim in anims) Animate(anim);
        return this;
    }

    /// <summary>
    /// Messages keep the order in which they were added and are not checked for repeats.
    /// </summary>
    public QEraseMsgResponse Pattern(QEraseMsg? msg)
    {
        if (msg != null) _patterns.Add(msg);
        return this;
    }

    public QEraseMsgResponse Pattern(IReadOnlyList<QEraseMsg>? msgs)
    {
        if (msgs != null) for (int i = 0; i < msgs.Count; i++) _patterns.Add(msgs[i]);
        return this;
    }

    public QEraseMsgResponse Erase(QEraseElement element)
    {
        if (!_erases.Contains(element)) _erases.Add(element);
        return this;
    }

    /// <summary>
    /// A repeat of the same name on the same cell is dropped whole, so the first delay and
    /// callbacks win: BUBBLE at 0.5 s and again at 1 s on one cell leaves only the one at 0.5 s.
    /// Another name on that cell is a separate entry.
    /// </summary>
    public QEraseMsgResponse Gen(
        QCoordinate co, QElementName name, float delay, GenElement? onGenerate = null, Action<QEraseElement>? callback = null)
    {
        foreach (var gen in _gens) if (gen.co == co && gen.name == name) return this;
        _gens.Add(new GenData(co, name, delay, onGenerate, callback));
        return this;
    }

    /// <summary>
    /// The pair of piece and new name is the key. Two hits that would both lower a piece from level
    /// 3 to level 2 thus lower it once, because its name is unchanged until the response is carried
    /// out.
    /// </summary>
    public QEraseMsgResponse Modify(
        QEraseElement element, QElementName toName, float delay, ModifyElement? onModify = null, Action<QEraseElement>? callback = null)
    {
        if (!ContainModifyData(element, toName)) _modifes.Add(new ModifyData(element, toName, delay, onModify, callback));
        return this;
    }

    public bool ContainModifyData(QEraseElement element, QElementName toName)
    {
        foreach (var modify in _modifes) if (modify.element == element && modify.toName == toName) return true;
        return false;
    }

    public QEraseMsgResponse BlockCell(QCoordinate co, uint segCount)
    {
        _blockCells.Add(new BlockCellData(co, (int)segCount));
        return this;
    }

    public QEraseMsgResponse Target(QElementName name)
    {
        _collectTarget.Add(name);
        return this;
    }

    /// <summary>
    /// A null key or a key without a row adds nothing. Otherwise both totals grow alike: a row
    /// worth 10, added twice, gives 20 in each.
    /// </summary>
    public QEraseMsgResponse AddScore(string? key)
    {
        if (key == null || QTableManager.Instance.GetM3ScoreByID(key) is not { } row) return this;
        _score += row.Score;
        _levelScore += row.Score;
        return this;
    }

    public QEraseMsgResponse GenSpecial()
    {
        _genSpecial++;
        return this;
    }

    /// <summary>
    /// The last of these three calls wins, as each overwrites the type.
    /// </summary>
    public QEraseMsgResponse SwapBack() => SetSwapType(SwapType.INVAILD);
    public QEraseMsgResponse SwapReversible() => SetSwapType(SwapType.REVERSIBLE);
    public QEraseMsgResponse SwapIrreversible() => SetSwapType(SwapType.IRREVERSIBLE);

    public QEraseMsgResponse SpecialSwap()
    {
        _isSpecialSwap = true;
        return this;
    }

    /// <summary>The cells that this response is already filling or changing, each once.</summary>
    public List<QCoordinate> GetUnstableCoodinats()
    {
        // Builds a new list on each call, which CollectionGen and GiftBox hand to the search for a
        // landing cell. Cells that are merely erased or held are not in it.
        var result = new List<QCoordinate>();
        foreach (var gen in _gens) if (!result.Contains(gen.co)) result.Add(gen.co);
        foreach (var modify in _modifes) if (!result.Contains(modify.element.coordinate)) result.Add(modify.element.coordinate);
        return result;
    }

    /// <summary>
    /// Must reset every field: one left out would carry its value into the next message that gets
    /// this object.
    /// </summary>
    public void Reuse()
    {
        _anims.Clear();
        _patterns.Clear();
        _erases.Clear();
        _modifes.Clear();
        _gens.Clear();
        _blockCells.Clear();
        _collectTarget.Clear();
        _score = 0;
        _levelScore = 0;
        _genSpecial = 0;
        _swapType = SwapType.INVAILD;
        _isSpecialSwap = false;
    }

    QEraseMsgResponse SetSwapType(SwapType type)
    {
        _swapType = type;
        return this;
    }
}
