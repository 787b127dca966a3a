namespace QMatch3Editor;

/// <summary>What stands behind a toolbar, a palette or a list of ticks: captioned items, one of which is the current one.</summary>
public sealed class GuiList<T> where T : struct, Enum
{
    public sealed class Item
    {
        public string name = "";

        /// <summary>A count as it was typed.</summary>
        public string value = "";
        public bool selected;
        public T id;
    }

    public int currentIndex;
    public readonly List<string> names = [];
    public readonly List<Item> items = [];

    public GuiList(params ReadOnlySpan<(string Name, T Id)> entries)
    {
        foreach ((string name, T id) in entries) Add(name, id, false, "");
    }

    public int count => items.Count;

    public void Add(string name, T id, bool selected, string value)
    {
        names.Add(name);
        items.Add(new Item { name = name, value = value, selected = selected, id = id });
    }

    public T GetId() => GetId(currentIndex);
    public T GetId(int index) => items[index].id;
    public bool IsSelected(int index) => items[index].selected;
    public string GetValue(int index) => items[index].value;
    public Item GetItem(int index) => items[index];
}
