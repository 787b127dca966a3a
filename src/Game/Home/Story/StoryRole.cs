namespace FernWick.Game;

/// <summary>
/// Somebody in a story: a figure behind a plate with the name. A person is a set of pictures, one for each mood ("mia_happy"), or a single
/// one for all; the mood's clip gives the gesture.
/// </summary>
public sealed class StoryRole : Component
{
    string _mood = "";

    public Image face = null!;
    public Label roleName = null!;

    /// <summary>False when there is no picture of that person.</summary>
    public bool Init(string path, string mood)
    {
        var pictures = World.Get<Pictures>();
        if ((pictures.Find($"{path}_{mood}") ?? pictures.Find(path)) is not { } picture) return false;
        face.Picture = picture;
        _mood = mood;
        return true;
    }

    /// <summary>Comes in that way, 0 being there already, and then makes its gesture.</summary>
    public void Arrive(int way)
    {
        Node.SetActive(true);
        float seconds = way > 0 ? Get<Animator>()!.Play($"Ani_story_role_open_{way}") : 0;
        if (seconds > 0) Delay(seconds, Gesture);
        else Gesture();
    }

    void Gesture() => face.Get<Animator>()?.Play($"Ani_story_role_{_mood}");

    /// <summary>Gives the seconds that it takes; 0: it stays until the dialog goes.</summary>
    public float Leave(int way) => way > 0 ? Get<Animator>()!.Play($"Ani_story_role_close_{way}") : 0;
}
