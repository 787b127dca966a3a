using System.Globalization;
using System.Reflection;

namespace FernWick.Engine;

/// <summary>Plays the clips of its object, one at a time.</summary>
public sealed class Animator : Component
{
    readonly List<AnimationClip> _added = [];
    readonly List<(ClipTrack Track, object Target)> _playing = [];
    readonly List<NodeShift> _shifts = [];
    float _time;
    int _calls;

    /// <summary>The names of the clips that the object has.</summary>
    public string[] Clips { get; set; } = [];

    /// <summary>The clip that plays by itself whenever the object is shown.</summary>
    public string Auto { get; set; } = "";

    /// <summary>What plays now.</summary>
    public AnimationClip? Current { get; private set; }

    public void AddClip(AnimationClip clip) => _added.Add(clip);

    /// <summary>The object's clip of that name, or null.</summary>
    public AnimationClip? Find(string name)
    {
        foreach (AnimationClip clip in _added)
            if (clip.Name == name) return clip;
        return Array.IndexOf(Clips, name) >= 0 || name == Auto ? World.Get<AnimationClips>().Find(name) : null;
    }

    /// <summary>
    /// Plays the clip from its beginning, in place of the one that plays now, and gives its length. <paramref name="done"/> comes after
    /// that much game time, unless the object ends or is deactivated before. An object without that clip calls it at once and gives 0.
    /// </summary>
    public float Play(string name, Action? done = null)
    {
        if (Find(name) is not { } clip)
        {
            done?.Invoke();
            return 0;
        }
        Begin(clip);
        Delay(clip.Length, done);
        return clip.Length;
    }

    /// <summary>Leaves everything where it is.</summary>
    public void Stop() => Current = null;

    protected internal override void OnEnabled()
    {
        if (Auto.Length > 0) Play(Auto);
    }

    public override void Update(float dt)
    {
        if (Current is not { } clip) return;
        _time += dt;
        while (_time >= clip.Length)
        {
            Show(clip, clip.Length);
            if (Current != clip) return;
            if (!clip.Loop)
            {
                Current = null;
                return;
            }
            _time -= clip.Length;
            _calls = 0;
        }
        Show(clip, _time);
    }

    void Begin(AnimationClip clip)
    {
        (Current, _time, _calls) = (clip, 0, 0);
        _playing.Clear();
        foreach (ClipTrack track in clip.Tracks)
        {
            if (track.FindTarget(this) is { } target) _playing.Add((track, target));
            else Log.Warning($"Clip '{clip.Name}': '{Node.Path}' has no fitting '{track.Path}'.");
        }
        Show(clip, 0);
    }

    void Show(AnimationClip clip, float time)
    {
        for (int i = 0; i < _playing.Count; i++) _playing[i].Track.Apply(_playing[i].Target, time);

        // A call may begin another clip.
        while (Current == clip && _calls < clip.Calls.Length && clip.Calls[_calls].Time <= time) Raise(clip.Calls[_calls++]);
    }

    void Raise(ClipCall call)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        for (int i = 0; i < Node.Components.Count; i++)
        {
            Component component = Node.Components[i];
            try
            {
                if (component.GetType().GetMethod(call.Method, any) is not { } method) continue;
                method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, ArgumentsOf(method, call.Value), null);
            }
            catch (Exception e) { Log.Exception(e); }
            return;
        }
        Log.Warning($"Clip '{Current?.Name}': no component of '{Node.Path}' has a method '{call.Method}'.");
    }

    static object[] ArgumentsOf(MethodInfo method, string? value) => method.GetParameters() is [var parameter]
        ? [Convert.ChangeType(value ?? "", parameter.ParameterType, CultureInfo.InvariantCulture)]
        : [];

    internal NodeShift ShiftOf(Node node)
    {
        foreach (NodeShift known in _shifts)
            if (known.Node == node) return known;
        var shift = new NodeShift(node);
        _shifts.Add(shift);
        return shift;
    }
}
