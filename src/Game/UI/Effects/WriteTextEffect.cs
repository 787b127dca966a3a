using System.Globalization;

namespace FernWick.Game;

/// <summary>A typewriter effect: lets a text appear letter by letter.</summary>
public sealed class WriteTextEffect : Component
{
    Label? mText;
    readonly List<int> _ends = [];
    string words = "";
    float timer;
    int _shown;
    Action? _finished;

    public event Action? myEvent;
    public int charsPerSecond = 8;

    public bool IsWriting { get; private set; }

    protected override void OnCreated()
    {
        mText = Node.Get<Label>();
        charsPerSecond = Math.Max(charsPerSecond, 1);
        StartWrite(null);
    }

    /// <summary>Takes what the label says now; the writing goes on from where it is.</summary>
    public void ReloadText()
    {
        words = mText?.Text ?? "";
        _ends.Clear();
        for (int i = 0; i < words.Length;)
        {
            // A tag appears together with the letter behind it.
            if (mText!.Tags && words[i] == '<' && words.IndexOf('>', i) is > 0 and var end) i = end + 1;
            else _ends.Add(i += StringInfo.GetNextTextElementLength(words, i));
        }
    }

    public void StartWrite(Action? finishCallback)
    {
        ReloadText();
        _finished = finishCallback;
        timer = _shown = 0;
        if (mText is not null) mText.Text = "";
        IsWriting = true;
    }

    public override void Update(float dt)
    {
        if (!IsWriting || mText is null) return;
        int count = (int)(timer * charsPerSecond);
        timer += dt;
        if (count > _ends.Count) Finish();
        else if (count != _shown) mText.Text = words[.._ends[(_shown = count) - 1]];
    }

    /// <summary>Shows the whole text at once.</summary>
    public void Finish()
    {
        if (!IsWriting) return;
        IsWriting = false;
        timer = 0;
        mText!.Text = words;
        try
        {
            myEvent?.Invoke();
            _finished?.Invoke();
        }
        catch (Exception e)
        {
            Log.Warning("问题");
            Log.Exception(e);
        }
    }
}
