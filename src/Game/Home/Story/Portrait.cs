namespace FernWick.Game;

/// <summary>The portrait of a character in one mood, which blinks now and then.</summary>
public sealed class Portrait : Component
{
    const float BlinkSeconds = 0.11f, LeastPauseSeconds = 1.4f, MostPauseSeconds = 4;

    float _secondsToChange = RandomPause();

    public Image bust = null!, closedEyes = null!;

    /// <summary>Whether the figure looks to the left.</summary>
    public bool IsMirrored
    {
        get => bust.FlipX;
        set => bust.FlipX = closedEyes.FlipX = value;
    }

    /// <summary>Shows the portrait of that path, like "Cast/mia_happy"; false when there is none.</summary>
    public bool Show(string path)
    {
        var pictures = World.Get<Pictures>();
        if (pictures.Find(path) is not { } picture) return false;
        bust.Picture = picture;
        closedEyes.Picture = pictures.Find(path + "_blink");
        PrepareBlink();
        return true;
    }

    protected override void OnStarted() => PrepareBlink();

    public override void Update(float dt)
    {
        _secondsToChange -= dt;
        if (_secondsToChange > 0) return;
        bool closes = !closedEyes.Node.ActiveSelf && closedEyes.Picture is not null && World.Get<Pictures>().IsReady(bust.Picture!);
        closedEyes.Node.SetActive(closes);
        _secondsToChange = closes ? BlinkSeconds : RandomPause();
    }

    static float RandomPause() => float.Lerp(LeastPauseSeconds, MostPauseSeconds, Random.Shared.NextSingle());

    void PrepareBlink()
    {
        if (closedEyes.Picture is { } picture) World.Get<Pictures>().Prepare(picture);
    }
}
