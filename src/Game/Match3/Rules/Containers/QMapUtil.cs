namespace QMatch3;

/// <summary>A grid of values that returns its initial value for every place outside.</summary>
public sealed class QMapUtil<T>
{
    readonly T[,] _cells;
    readonly int _width;
    readonly int _height;
    readonly T _initValue;

    public QMapUtil(int w, int h, T initValue)
    {
        _width = w;
        _height = h;
        _initValue = initValue;
        _cells = new T[w, h];
        Clear(initValue);
    }

    public int width => _width;
    public int height => _height;

    public bool IsInMap(int x, int y) => (uint)x < (uint)_width && (uint)y < (uint)_height;

    public T Get(int x, int y) => IsInMap(x, y) ? _cells[x, y] : _initValue;

    public void Set(int x, int y, T v)
    {
        if (IsInMap(x, y)) _cells[x, y] = v;
    }

    public void Clear(T v)
    {
        for (int x = 0; x < _width; x++)
            for (int y = 0; y < _height; y++)
                _cells[x, y] = v;
    }
}
