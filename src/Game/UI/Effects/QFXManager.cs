/*
 * Keeps effects in two sets of lists keyed by template path, live and ended. Play takes an ended
 * effect or makes a new one, and lists it as live. RecycleFx moves it back for reuse, while
 * DestroyFX only drops it from the lists.
 */
namespace FernWick.Game;

/// <summary>Plays particle effects by the path of their template, and keeps those that have ended for the next time.</summary>
public sealed class QFXManager : Singleton<QFXManager>
{
    readonly Dictionary<string, List<QFxObject>> fxLive = [], fxDie = [];

    /// <summary>Null when there is no such effect.</summary>
    public QFxObject? Play(string fxName, bool loop, Node? parent, Action<QFxObject>? callback = null)
    {
        // Ended effects that are no longer alive are passed over.
        QFxObject? fx = Of(fxDie, fxName).FindLast(static f => f.IsAlive);
        if (fx is not null) Of(fxDie, fxName).Remove(fx);
        else if (Templates.Exists(fxName))
        {
            fx = Templates.Make(fxName, Node).GetOrAdd<QFxObject>();
            fx.Init(fxName, Node);
        }
        else
        {
            Log.Error($"can't load fx named {fxName}");
            return null;
        }

        Of(fxLive, fxName).Add(fx);
        if (parent is not null)
        {
            fx.Node.SetParent(parent);
            fx.Node.LocalPosition = Vector2.Zero;
            fx.Node.Scale = Vector2.One;
        }
        // Runs before the effect starts, so the caller can still prepare it.
        callback?.Invoke(fx);
        fx.Play(loop);
        return fx;
    }

    public void RecycleFx(QFxObject fx)
    {
        // Only a live effect moves over, so recycling it twice doesn't list it twice.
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
