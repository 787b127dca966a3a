using QMatch3;

namespace FernWick.Tools;

/// <summary>Every effect and sound that the board asks for by name exists: a missing one would go unnoticed in play.</summary>
sealed class BoardEffectRules : ContentRules
{
    public override void Check()
    {
        AnimationClips clips = World.Current.Get<AnimationClips>();
        foreach (string name in ProgramTexts.All)
            if (name.Length > 3 && name.StartsWith("fx_", StringComparison.OrdinalIgnoreCase)
                && !Templates.Exists(QEraseElementPool.FX_PATH + name) && clips.Find(name) is null)
                Fault($"The program asks for the effect {name}, and there is none");

        var sounds = Tables.GetAudio().entries.Select(sound => sound.Resource).ToHashSet();
        foreach (string name in ProgramTexts.All)
            if (name.StartsWith("m_", StringComparison.Ordinal) && name.Length > 2 && name[^1] != '_' && !sounds.Contains(name))
                Fault($"The program asks for the sound {name}, and audio has no row for it");
    }
}
