using System.Collections;

namespace FernWick.Game;

/// <summary>The first thing on screen: the logo, which makes room for the loading screen.</summary>
public sealed class QMainSplashDialog : Component
{
    public const string MainScene = "Main";
    const float FadeSeconds = 0.5f;

    public Image logo = null!, bg = null!;

    /// <summary>Stays over the main scene until it has faded.</summary>
    Node rootObj => Node;

    protected override void OnStarted()
    {
        rootObj.SetParent(World.Kept);
        StartRoutine(LoadAsyncScene());
    }

    IEnumerator LoadAsyncScene()
    {
        var pictures = World.Get<Pictures>();
        Picture[] next = [pictures.Get("Pictures/loading"), pictures.Get("Pictures/logo"), pictures.Get("UI/bar")];
        foreach (Picture picture in next) pictures.Prepare(picture, keeper: rootObj);
        logo.Node.FadeTo(1, FadeSeconds, Ease.OutSine).After(0.3f).OnBegin(PlayGreeting);
        yield return Wait.Seconds(2);

        World.OpenScene(MainScene);
        _ = QGameRuntime.Instance;
        while (!Array.TrueForAll(next, pictures.IsReady)) yield return null;

        logo.Node.FadeTo(0, FadeSeconds, Ease.OutSine);
        bg.Node.FadeTo(0, FadeSeconds, Ease.OutSine);
        yield return Wait.Seconds(FadeSeconds);
        rootObj.Destroy();
    }

    /// <summary>Plays the splash's sound: a key turns, and a door opens.</summary>
    void PlayGreeting()
    {
        if (!QGameSettings.IsSoundWanted || Get<SoundSource>() is not { } source) return;
        source.Clip = World.Get<SoundClips>().Find("Sound/ui_room_unlock_en");
        source.Play();
    }
}
