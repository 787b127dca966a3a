namespace FernWick.Game;

/// <summary>
/// A character in a story: a portrait behind a plate with the name. Each mood has its picture and a clip for its movement.
/// </summary>
public sealed class StoryRole : Component
{
    string _mood = "";

    public Portrait portrait = null!;
    public Label roleName = null!;

    /// <summary>The portrait's path, for a step that has a character.</summary>
    public static string PortraitPath(QTableStoryContent.Entry step) => $"{step.RolePrefab}_{step.RoleAnimation}";

    /// <summary>False when there is no picture of that role in that mood.</summary>
    public bool Init(QTableStoryContent.Entry step, bool looksLeft)
    {
        _mood = step.RoleAnimation;
        portrait.IsMirrored = looksLeft;
        return portrait.Show(PortraitPath(step));
    }

    /// <summary>Plays that kind of entrance (0: none, the character is there already), and then the mood's gesture.</summary>
    public void Arrive(int way)
    {
        Node.Alpha = 1;
        float seconds = way > 0 ? Get<Animator>()!.Play($"Ani_story_role_open_{way}") : 0;
        if (seconds > 0) Delay(seconds, Gesture);
        else Gesture();
    }

    void Gesture() => portrait.Get<Animator>()?.Play($"Ani_story_role_{_mood}");

    /// <summary>Plays the exit and returns its seconds; 0 means that the character stays until the dialog closes.</summary>
    public float Leave(int way) => way > 0 ? Get<Animator>()!.Play($"Ani_story_role_close_{way}") : 0;
}
