namespace FernWick.Game;

/// <summary>A row of dots that tells how many pages there are and which one is open.</summary>
public sealed class QPageIndicator : QComponentBase
{
    readonly List<Image> _iconList = [];
    int _count = 1, _index;

    /// <summary>The first dot, of which the others are copies.</summary>
    public Image _icon = null!;
    public string _enableSprite = "UI/dot_on", _disableSprite = "UI/dot_off";

    protected override void OnCreated()
    {
        _iconList.Add(_icon);
        _icon.SetPicture(_disableSprite);
    }

    public int count
    {
        get => _count;
        set
        {
            _count = value;
            while (_iconList.Count < value)
            {
                Image dot = _icon.Node.Copy<Image>(Node);
                dot.SetPicture(_disableSprite);
                _iconList.Add(dot);
            }
            for (int i = 0; i < _iconList.Count; i++) _iconList[i].Node.SetActive(i < value);
        }
    }

    public int index
    {
        get => _index;
        set
        {
            if (_index < _iconList.Count) _iconList[_index].SetPicture(_disableSprite);
            _index = value;
            if (value >= 0 && value < _iconList.Count) _iconList[value].SetPicture(_enableSprite);
        }
    }
}
