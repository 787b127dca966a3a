namespace QMatch3;

/// <summary>Something that is shown once. The rules pass it on and never wait for it.</summary>
public interface IEraseAnim
{
    /// <summary>Seconds from being queued to the start.</summary>
    float delayTime { get; }

    /// <summary>Seconds from the start to the end.</summary>
    float animTime { get; }

    void Play();
    void OnEnd();
}
