namespace FernWick.Game;

/// <summary>A list of any length in the scroll view on the same object; only the rows that are seen exist.</summary>
public sealed class QScrollRectLoop : Component
{
    const float ScrollSeconds = 1;

    /// <param name="root">A fresh copy of the template.</param>
    public delegate QItemViewsHolder OnCreateItem(Node root, int index);
    public delegate void OnUpdateViewsHolder(QItemViewsHolder holder);
    public delegate float GetItemHeight(int index);
    public delegate float GetItemWidth(int index);

    public QParams adapterParams { get; } = new();
    public QScrollRectAdapter? adapter { get; private set; }

    RecyclingList List => Node.GetOrAdd<RecyclingList>();

    protected override void OnDestroyed() => adapter?.Dispose();

    public void Init(
        int count, Node? itemTemplate, OnCreateItem? createItem, OnUpdateViewsHolder? fillItem,
        GetItemHeight? getHeight = null, GetItemWidth? getWidth = null)
    {
        adapterParams.NumberOfItems = count;
        if (itemTemplate is null)
        {
            Log.Error($"The list '{Node.Path}' requires an item template.");
            return;
        }
        adapterParams.itemTemplate = itemTemplate;
        adapter?.Dispose();
        adapter = new(List, adapterParams) { CreateItem = createItem, FillItem = fillItem, GetHeight = getHeight, GetWidth = getWidth };
        adapter.Init();
    }

    public void Refresh(int count)
    {
        if (adapter is null) return;
        adapterParams.NumberOfItems = count;
        adapter.ChangeItemCount();
    }

    /// <summary>Brings the item into the middle of the view.</summary>
    public void ScrollTo(int index, bool immediately)
    {
        if (adapterParams.NumberOfItems > 0 && adapter is not null) List.ScrollTo(index, immediately ? 0 : ScrollSeconds);
    }

    /// <summary>Null while the item is out of sight.</summary>
    public QItemViewsHolder? GetItemViewsHolder(int index) => adapter?.HolderAt(index);

    /// <summary>Hides all rows; <see cref="Refresh"/> shows them again.</summary>
    public void SetContentDirty()
    {
        foreach (Node row in Get<ScrollView>()!.Content.Children) row.SetActive(false);
    }
}
