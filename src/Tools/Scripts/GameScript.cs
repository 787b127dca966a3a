/*
 * Offers a script line to each word set in turn and returns the inputs of the first that knows it,
 * or null if none does.
 */
namespace FernWick.Tools;

/// <summary>All that scripts can say beyond single inputs.</summary>
public sealed class GameScript : IScriptWords
{
    readonly IScriptWords[] _parts =
        [new LevelScript(), new StoryScript(), new LessonScript(), new MonkeyScript(), new EditorScript()];

    public IEnumerable<string>? Read(string line)
    {
        foreach (IScriptWords part in _parts)
            if (part.Read(line) is { } inputs) return inputs;
        return null;
    }
}
