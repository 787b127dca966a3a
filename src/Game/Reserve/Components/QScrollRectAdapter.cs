namespace FernWick.Game;

/// <summary>Gives each row of a <see cref="RecyclingList"/> a holder, and asks its callbacks for sizes and content.</summary>
public sealed class QScrollRectAdapter(RecyclingList list, QParams parameters) : IDisposable
{
    readonly Dictionary<Node, QItemViewsHolder> _holders = [];

    public QScrollRectLoop.OnCreateItem? CreateItem { get; init; }
    public QScrollRectLoop.OnUpdateViewsHolder? FillItem { get; init; }
    public QScrollRectLoop.GetItemHeight? GetHeight { get; init; }
    public QScrollRectLoop.GetItemWidth? GetWidth { get; init; }

    Node Template => parameters.itemTemplate!;

    public void Init() => list.Init(parameters.NumberOfItems, Fill, _ => Template, LengthOf);

    public void ChangeItemCount() => list.Refresh(parameters.NumberOfItems);

    public QItemViewsHolder? HolderAt(int index) => list.RowAt(index) is { } row ? _holders.GetValueOrDefault(row) : null;

    public void Dispose() => _holders.Clear();

    void Fill(Node row, int index)
    {
        if (!_holders.TryGetValue(row, out QItemViewsHolder? holder)) _holders[row] = holder = CreateItem?.Invoke(row, index) ?? new(row);
        holder.ItemIndex = index;
        Resize(row, SizeOf(index));
        FillItem?.Invoke(holder);
    }

    /// <summary>The list has placed the row by its upper left corner, which must stay where it is.</summary>
    static void Resize(Node row, Vector2 size)
    {
        Vector2 corner = UpperLeft();
        row.Size = size;
        row.LocalPosition += corner - UpperLeft();

        Vector2 UpperLeft() => row.LocalPosition + new Vector2(row.Rect.X, row.Rect.Max.Y);
    }

    Vector2 SizeOf(int index) => new(GetWidth?.Invoke(index) ?? Template.Size.X, GetHeight?.Invoke(index) ?? Template.Size.Y);

    float LengthOf(int index) => list.Get<ScrollView>()!.Vertical ? SizeOf(index).Y : SizeOf(index).X;
}
