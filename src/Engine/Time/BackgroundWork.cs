namespace FernWick.Engine;

/// <summary>Runs slow jobs on another thread, one after the other in the order given.</summary>
public sealed class BackgroundWork
{
    readonly World _world = World.Current;
    Task _last = Task.CompletedTask;

    public bool IsBusy => !_last.IsCompleted;

    /// <param name="work">Runs on another thread, so it must not touch the world.</param>
    /// <param name="then">Gets the result on the main thread. An exception of the work is logged instead.</param>
    public void Run<T>(Func<T> work, Action<T> then) => _last = _last.ContinueWith(_ =>
    {
        try
        {
            T result = work();
            _world.Post(() => then(result));
        }
        catch (Exception e)
        {
            _world.Post(() => Log.Exception(e));
        }
    }, TaskScheduler.Default);
}
