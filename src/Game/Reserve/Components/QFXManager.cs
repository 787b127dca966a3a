using System.Collections;

namespace FernWick.Game;

/// <summary>Plays particle effects by the path of their template, and keeps those that have ended for the next time.</summary>
public sealed class QFXManager : Singleton<QFXManager>
{
    readonly Dictionary<string, List<QFxObject>> fxLive = [], fxDie = [];

    /// <summary>Plays nothing: effects are only started by <see cref="PlayAsync"/>.</summary>
    public void Play(string fxName, bool loop, Node? parent, Action<QFxObject>? callback = null) { }

    /// <summary>A kept effect starts at once, a new one in the next frame. The callback gets it just before it starts.</summary>
    public void PlayAsync(string fxName, bool loop, Node? parent, Action<QFxObject>? callback = null) =>
        StartRoutine(PlayWhenLoaded(fxName, loop, parent, callback));

    IEnumerator PlayWhenLoaded(string fxName, bool loop, Node? parent, Action<QFxObject>? callback)
    {
        QFxObject? fx = Of(fxDie, fxName).Find(static kept => kept.IsAlive);
        if (fx is not null) Of(fxDie, fxName).Remove(fx);
        else
        {
            yield return null;
            if (parent is { IsAlive: false }) yield break;
            fx = LoadFx(fxName);
            if (fx is null) yield break;
        }

        Of(fxLive, fxName).Add(fx);
        if (parent is not null)
        {
            fx.Node.SetParent(parent);
            fx.Node.LocalPosition = Vector2.Zero;
            fx.Node.Scale = Vector2.One;
        }
        callback?.Invoke(fx);
        fx.Play(loop);
    }

    /// <summary>A new instance of the effect; null when there is no such template.</summary>
    public QFxObject? LoadFx(string name)
    {
        if (!Templates.Exists(name))
        {
            Log.Error($"can't load fx named {name}");
            return null;
        }
        QFxObject fx = Templates.Make(name, Node).GetOrAdd<QFxObject>();
        fx.Init(name, Node);
        return fx;
    }

    public void RecycleFx(QFxObject fx)
    {
        if (Of(fxLive, fx.Name).Remove(fx)) Of(fxDie, fx.Name).Add(fx);
    }

    public void DestroyFX(QFxObject fx)
    {
        Of(fxLive, fx.Name).Remove(fx);
        Of(fxDie, fx.Name).Remove(fx);
    }

    static List<QFxObject> Of(Dictionary<string, List<QFxObject>> effects, string name)
    {
        if (!effects.TryGetValue(name, out List<QFxObject>? list)) effects[name] = list = [];
        return list;
    }
}
