/*
 * Checks the timing, looping and fading of sound sources by stepping a world by hand, so the
 * results depend on the seconds passed to Pass and not on real time. Each test gives _source a
 * clip from SoundClips, starts it and looks at IsPlaying or Volume after certain steps. The last
 * test leaves the source out and reads the samples of a looping clip directly.
 */
namespace FernWick.Engine.Tests;

/// <summary>Without a sound device: everything but the sound is the same.</summary>
public sealed class SoundTests
{
    readonly World _world = Worlds.WithContent();
    readonly SoundSource _source = new Node("a").Add<SoundSource>();

    void Pass(double seconds) => _world.Step(seconds);

    [Theory] // the clip lasts 0.9 s
    [InlineData("", true, false)]
    [InlineData("loop", true, true)]
    [InlineData("slow", true, true)]
    [InlineData("fast", false, false)]
    [InlineData("pause", false, false)]
    [InlineData("pause, resume", true, true)]       // the 0.5 s of the pause don't count
    [InlineData("stop", false, false)]
    [InlineData("deactivate", false, false)]
    public void Plays_for_the_length_of_its_clip(string deed, bool first, bool second)
    {
        _source.Clip = _world.Get<SoundClips>().Find("Sound/m_add_steps_en")!;
        Assert.Equal(0.9f, _source.Clip.Length, 2);
        _source.Loop = deed == "loop";
        _source.Pitch = deed switch { "slow" => 0.5f, "fast" => 2, _ => 1 };
        _source.Play();
        Pass(0.4);
        if (deed.StartsWith("pause", StringComparison.Ordinal)) _source.Pause();
        if (deed == "stop") _source.Stop();
        if (deed == "deactivate") _source.Node.SetActive(false);
        if (deed.EndsWith("resume", StringComparison.Ordinal))
        {
            Pass(0.5);
            _source.Resume();
        }
        // Brings the played time to 0.5 s. At double pitch that is 1.0 s of the clip, already past
        // its end.
        Pass(0.1);
        Assert.Equal(first, _source.IsPlaying);
        // Brings the played time to 0.95 s, just past the end, or after a resume to 0.85 s, just
        // before it. At half pitch only 0.475 s of the clip have gone by.
        Pass(0.4 + (deed.EndsWith("resume", StringComparison.Ordinal) ? -0.05 : 0.05));
        Assert.Equal(second, _source.IsPlaying);
    }

    [Fact]
    public void A_missing_clip_is_none_and_plays_nothing()
    {
        _source.Clip = _world.Get<SoundClips>().Find("Sound/none");
        Assert.Null(_source.Clip);
        _source.Play();
        Assert.False(_source.IsPlaying);
    }

    [Fact]
    public void Music_fades_over_into_other_music()
    {
        SoundSource next = new Node("b").Add<SoundSource>();
        _source.Clip = _world.Get<SoundClips>().Find("Sound/music_main_en");
        next.Clip = _world.Get<SoundClips>().Find("Music/music_challenge");
        _source.Volume = 0.8f;
        next.Volume = 0.4f;
        _source.Play();
        _source.CrossFadeTo(next, 1);
        for (int i = 0; i < 5; i++) Pass(0.1);
        // Halfway through the fade each source has half of its own volume. CrossFadeTo also starts
        // next, which is never played by hand.
        Assert.Equal((0.4f, 0.2f), (_source.Volume, next.Volume));
        for (int i = 0; i < 6; i++) Pass(0.1);
        // After 1.1 s the first source has stopped and has its 0.8 back, so it isn't left silent
        // for a later Play.
        Assert.Equal((false, true, 0.8f, 0.4f), (_source.IsPlaying, next.IsPlaying, _source.Volume, next.Volume));
    }

    [Fact]
    public void Music_loops_without_a_gap()
    {
        SoundClip clip = _world.Get<SoundClips>().Find("Music/music_house_bg_1")!;
        using var reader = new SampleReader(clip, loop: true);
        // The size of one turn in bytes, with 16-bit samples. The second read begins at the wrap
        // and has to fill its buffer with the same bytes.
        byte[] turn = new byte[reader.TotalSamples * reader.Channels * sizeof(short)], next = new byte[turn.Length];
        Assert.Equal(turn.Length, reader.Read(turn));
        Assert.Equal(next.Length, reader.Read(next));
        Assert.True(turn.AsSpan().SequenceEqual(next));
    }
}
