using ConfigurationType = Tarvel.VexilV.ConfigurationType;

namespace Tarvel.Vision;

/// <summary>The core of the engine: takes frames, keeps the recent ones, and passes each to the enabled modules.</summary>
internal sealed class VisionEngine(bool runsInline) : IVisionEngine, IEngineCallbacks
{
    /// <summary>About a second: the tracker must catch up from the frame in which a slow search has found a card.</summary>
    private const int MaxRecentFrames = 32;

    private readonly Dictionary<ModuleType, EngineModule> modules = [];
    private readonly List<InputFrame> recentFrames = [];
    private volatile Action<string>? print;
    private int nextFrameId;

    public bool RunsInline => runsInline;

    public Profiler Profiler { get; } = new();

    /// <summary>To be called on the main thread only. Null while the program has registered none.</summary>
    public IReflectionCallbacks? Reflection { get; private set; }

    /// <summary>
    /// The recent frames, oldest first. Main thread only. Call <see cref="InputFrame.Retain"/> on those that a job
    /// uses.
    /// </summary>
    public IReadOnlyList<InputFrame> RecentFrames => recentFrames;

    public InputFrame? LatestFrame => recentFrames.Count > 0 ? recentFrames[^1] : null;

    /// <summary>Whether any module needs the program to stay at the latest frame.</summary>
    public bool IsHoldingFrame => modules.Values.Any(static module => module.IsHoldingFrame);

    public T Add<T>(T module)
        where T : EngineModule
    {
        modules.Add(module.Type, module);
        return module;
    }

    /// <summary>Writes to the program's log, from any thread.</summary>
    public void Print(string text) => print?.Invoke(text);

    public void setEnginePrintCallback(Action<string>? print) => this.print = print;

    public void setEngineReflectionCallbacks(IReflectionCallbacks? callbacks) => Reflection = callbacks;

    public void create()
    {
        if (!OpenCv.TryLoad())
            throw new VexilVNotAvailableOnThisPlatformException();
    }

    public void destroy()
    {
        foreach (var module in modules.Values)
            module.Disable();
        foreach (var frame in recentFrames)
            frame.Release();
        recentFrames.Clear();
    }

    public void enableModule(ModuleType moduleType)
    {
        if (!modules.TryGetValue(moduleType, out var module))
            throw new VexilVException($"The engine has no module {moduleType}");
        module.Enable();
    }

    public void disableModule(ModuleType moduleType) => modules.GetValueOrDefault(moduleType)?.Disable();

    public bool moduleIsEnabled(ModuleType moduleType) => modules.GetValueOrDefault(moduleType) is { IsEnabled: true };

    public FrameId provideInputFrame(
        FrameFormat format,
        ReadOnlySpan<byte> pixels,
        int width,
        int height,
        VexilCam.ImageOrigin origin,
        bool horizontallyMirrored,
        float cameraFocalLength,
        float cameraSensorWidth,
        float cameraSensorHeight,
        long captureTimestamp,
        in DeviceSensorData sensorData
    )
    {
        InputFrame frame;
        using (Profiler.Measure("inputFrame"))
        {
            var isUpsideDown = origin == VexilCam.ImageOrigin.BOTTOM_LEFT;
            frame = new InputFrame(Luminance.Copy(format, pixels, width, height, isUpsideDown, horizontallyMirrored))
            {
                Id = (FrameId)nextFrameId++,
                TimestampMilliseconds = captureTimestamp,
                Intrinsics = CameraIntrinsics.FromOptics(width, height, cameraFocalLength, cameraSensorWidth, cameraSensorHeight),
            };
        }

        recentFrames.Add(frame);
        if (recentFrames.Count > MaxRecentFrames)
        {
            recentFrames[0].Release();
            recentFrames.RemoveAt(0);
        }
        foreach (var module in modules.Values)
            if (module.IsEnabled)
                module.OnFrame(frame);
        return frame.Id;
    }

    public int getConfigurationKeyCount(ModuleType moduleType) => SettingsOf(moduleType).Count;

    public bool getConfigurationKey(ModuleType moduleType, int parameterIndex, out VexilV.ConfigurationKey key)
    {
        var setting = SettingsOf(moduleType).ElementAtOrDefault(parameterIndex);
        key = setting?.Key ?? default;
        return setting is not null;
    }

    public bool tryGetConfigurationBool(ModuleType moduleType, string parameterName, out bool value)
    {
        var setting = Find(moduleType, parameterName, ConfigurationType.Bool);
        value = setting?.AsBool ?? false;
        return setting is not null;
    }

    public bool tryGetConfigurationInt(ModuleType moduleType, string parameterName, out int value)
    {
        var setting = Find(moduleType, parameterName, ConfigurationType.Int);
        value = setting?.AsInt ?? 0;
        return setting is not null;
    }

    public bool tryGetConfigurationFloat(ModuleType moduleType, string parameterName, out float value)
    {
        var setting = Find(moduleType, parameterName, ConfigurationType.Float);
        value = setting?.AsFloat ?? 0;
        return setting is not null;
    }

    public bool trySetConfigurationBool(ModuleType moduleType, string parameterName, bool value) =>
        TrySet(moduleType, parameterName, ConfigurationType.Bool, value ? 1 : 0);

    public bool trySetConfigurationInt(ModuleType moduleType, string parameterName, int value) =>
        TrySet(moduleType, parameterName, ConfigurationType.Int, value);

    public bool trySetConfigurationFloat(ModuleType moduleType, string parameterName, float value) =>
        TrySet(moduleType, parameterName, ConfigurationType.Float, value);

    public int getKnownFrameCount() => recentFrames.Count;

    public int getActiveThreadCount() => modules.Values.Count(static module => module.IsBusy);

    public void forEachProfileSectionName(Action<string> body)
    {
        foreach (var name in Profiler.GetSectionNames())
            body(name);
    }

    public float getProfileAverage(string sectionName) => Profiler.GetAverageMilliseconds(sectionName);

    private IReadOnlyList<Setting> SettingsOf(ModuleType moduleType) => modules.GetValueOrDefault(moduleType)?.Settings ?? [];

    private Setting? Find(ModuleType moduleType, string name, ConfigurationType type) =>
        SettingsOf(moduleType).FirstOrDefault(setting => setting.Key.name == name && setting.Key.type == type);

    private bool TrySet(ModuleType moduleType, string name, ConfigurationType type, double value)
    {
        var setting = Find(moduleType, name, type);
        setting?.Value = value;
        return setting is not null;
    }
}
