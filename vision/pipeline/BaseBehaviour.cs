namespace Tarvel;

/// <summary>
/// A step of the vision pipeline. It runs while both it and the <see cref="Tarvel.VexilVBehaviour"/> are enabled. Whenever the
/// latter is disabled, disable this too.
/// </summary>
public abstract class BaseBehaviour : Component
{
    /// <summary>Raised just before <see cref="Shutdown"/>, so that others can let go of this component.</summary>
    public event Action? OnWillShutDown;

    /// <summary><see cref="Startup"/> has run, and <see cref="Shutdown"/> has not run since.</summary>
    public bool IsStarted { get; private set; }

    /// <summary>The driver that was found when this component was enabled.</summary>
    public VexilVBehaviour? VexilVBehaviour { get; private set; }

    /// <summary>The engine's handle. Only valid while the driver is enabled.</summary>
    protected VexilV VexilV => VexilVBehaviour?.VexilV ?? throw new VexilVNotCreatedException();

    public void StartupBehaviour()
    {
        if (IsStarted)
            return;
        Startup();
        IsStarted = true;
    }

    public void ShutdownBehaviour()
    {
        if (!IsStarted)
            return;
        try
        {
            OnWillShutDown?.Invoke();
        }
        finally
        {
            // Cleared first: a component that stayed "started" after an exception would never start again.
            IsStarted = false;
            Shutdown();
        }
    }

    protected abstract void Startup();

    protected abstract void Shutdown();

    /// <inheritdoc cref="VexilVBehaviour.IsRunning{T}"/>
    protected bool IsRunning<T>()
        where T : BaseBehaviour => VexilVBehaviour != null && VexilVBehaviour.IsRunning<T>();

    protected override void OnEnabled()
    {
        VexilVBehaviour =
            World.Find<VexilVBehaviour>() ?? throw new VexilVException("No VexilVBehaviour component found - must exist to use wrappers");
        VexilVBehaviour.RegisterBehaviour(this);
    }

    protected override void OnDisabled()
    {
        VexilVBehaviour?.DeregisterBehaviour(this);
        ShutdownBehaviour();
    }
}
