namespace Tarvel;

/// <summary>A world's one hook of a class. It lives outside all scenes, and registers callbacks with the engine while enabled.</summary>
public abstract class ScriptReloadHooks<TImpl>
    where TImpl : ScriptReloadHooks<TImpl>, new()
{
    private bool enabled;

    /// <summary>Null before <see cref="Init"/> and after <see cref="Destroy"/>.</summary>
    public static TImpl? Instance => World.Current.Get<WorldState>().instance;

    /// <summary>Kept, because the engine may call back on a thread that has no current world.</summary>
    protected World World { get; } = World.Current;

    public static void Init() => (World.Current.Get<WorldState>().instance ??= new TImpl()).Enable();

    public static void Destroy()
    {
        Instance?.Disable();
        World.Current.Get<WorldState>().instance = null;
    }

    public void Enable()
    {
        if (enabled)
            return;
        enabled = true;
        OnScriptsLoaded();
    }

    public void Disable()
    {
        enabled = false;
        OnScriptsUnloaded();
    }

    protected abstract void OnScriptsLoaded();

    protected abstract void OnScriptsUnloaded();

    private sealed class WorldState
    {
        public TImpl? instance;
    }
}
