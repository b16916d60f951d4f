namespace Tarvel.Vision;

/// <summary>
/// A part of the engine that can be switched on and off. Its methods run on the main thread; it hands long work to
/// <see cref="StartJob"/>, one job at a time. A disabled module is empty, so late calls do no harm.
/// </summary>
internal abstract class EngineModule(VisionEngine engine, ModuleType type)
{
    private Task job = Task.CompletedTask;

    public ModuleType Type => type;

    public bool IsEnabled { get; private set; }

    /// <summary>A job is running. Once this is false, the main thread sees everything that the job wrote.</summary>
    public bool IsBusy => !job.IsCompleted;

    /// <summary>While true, <see cref="ITracking2d.isWaitingForTracking"/> makes the program hold its frame.</summary>
    public virtual bool IsHoldingFrame => false;

    public abstract IReadOnlyList<Setting> Settings { get; }

    protected VisionEngine Core => engine;

    public void Enable() => IsEnabled = true;

    public void Disable()
    {
        IsEnabled = false;
        WaitForJob();
        Clear();
        foreach (var setting in Settings)
            setting.Reset();
    }

    public virtual void OnFrame(InputFrame frame) { }

    /// <summary>Forgets everything. No job is running.</summary>
    protected abstract void Clear();

    protected void WaitForJob() => job.Wait();

    /// <summary>Runs work on a worker thread, or at once in an inline engine, and keeps its frames alive meanwhile.</summary>
    protected void StartJob(string profileSection, InputFrame[] frames, Action work)
    {
        foreach (var frame in frames)
            frame.Retain();
        if (engine.RunsInline)
            Run();
        else
            job = Task.Run(Run);

        void Run()
        {
            try
            {
                using (engine.Profiler.Measure(profileSection))
                    work();
            }
            catch (Exception exception)
            {
                engine.Print($"VexilV: {profileSection} failed: {exception}");
            }
            foreach (var frame in frames)
                frame.Release();
        }
    }
}
