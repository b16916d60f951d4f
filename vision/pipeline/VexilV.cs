using Tarvel.Vision;

namespace Tarvel;

/// <summary>The program's handle on the vision engine. A world has at most one that is created. Main thread only.</summary>
public sealed class VexilV
{
    public enum ConfigurationType
    {
        Bool = 0,
        Int = 1,
        Float = 2,
    }

    /// <param name="defaultValue">A bool's or an int's default is given as a float too.</param>
    public readonly record struct ConfigurationKey(string name, ConfigurationType type, float defaultValue);

    private readonly IVisionEngine engine = VisionLibrary.Current.Engine;
    private readonly WorldState state = World.Current.Get<WorldState>();
    private bool created;

    private IVisionEngine CreatedEngine => created ? engine : throw new VexilVNotCreatedException();

    public static int GetConfigurationKeyCount(ModuleType moduleType) => VisionLibrary.Current.Engine.getConfigurationKeyCount(moduleType);

    public static ConfigurationKey GetConfigurationKey(ModuleType moduleType, int parameterIndex) =>
        VisionLibrary.Current.Engine.getConfigurationKey(moduleType, parameterIndex, out var key) ? key : throw new VexilVConfigException();

    public void Create()
    {
        PrintfToEngine.Init();
        ReflectToEngine.Init();
        if (created || state.singletonCreated)
            throw new VexilVAlreadyCreatedException();
        engine.create();
        state.singletonCreated = true;
        created = true;
    }

    public void Destroy()
    {
        CreatedEngine.destroy();
        state.singletonCreated = false;
        created = false;
    }

    /// <typeparam name="M">The wrapper that groups the module's calls, such as <see cref="Tracking2d"/>.</typeparam>
    public M EnableModule<M>(ModuleType moduleType)
        where M : new()
    {
        CreatedEngine.enableModule(moduleType);
        return new M();
    }

    public void DisableModule(ModuleType moduleType) => CreatedEngine.disableModule(moduleType);

    public bool ModuleIsEnabled(ModuleType moduleType) => CreatedEngine.moduleIsEnabled(moduleType);

    /// <inheritdoc cref="IVisionEngine.provideInputFrame"/>
    public FrameId ProvideInputFrame(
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
        DeviceSensorData sensorData
    ) =>
        CreatedEngine.provideInputFrame(
            format,
            pixels,
            width,
            height,
            origin,
            horizontallyMirrored,
            cameraFocalLength,
            cameraSensorWidth,
            cameraSensorHeight,
            captureTimestamp,
            sensorData
        );

    public bool TryGetConfiguration(ModuleType moduleType, string parameterName, out bool parameterValue) =>
        CreatedEngine.tryGetConfigurationBool(moduleType, parameterName, out parameterValue);

    public bool TryGetConfiguration(ModuleType moduleType, string parameterName, out int parameterValue) =>
        CreatedEngine.tryGetConfigurationInt(moduleType, parameterName, out parameterValue);

    public bool TryGetConfiguration(ModuleType moduleType, string parameterName, out float parameterValue) =>
        CreatedEngine.tryGetConfigurationFloat(moduleType, parameterName, out parameterValue);

    public bool GetConfigurationBool(ModuleType moduleType, string parameterName) =>
        TryGetConfiguration(moduleType, parameterName, out bool value) ? value : throw new VexilVConfigException();

    public int GetConfigurationInt(ModuleType moduleType, string parameterName) =>
        TryGetConfiguration(moduleType, parameterName, out int value) ? value : throw new VexilVConfigException();

    public float GetConfigurationFloat(ModuleType moduleType, string parameterName) =>
        TryGetConfiguration(moduleType, parameterName, out float value) ? value : throw new VexilVConfigException();

    public bool TrySetConfiguration(ModuleType moduleType, string parameterName, bool parameterValue) =>
        CreatedEngine.trySetConfigurationBool(moduleType, parameterName, parameterValue);

    public bool TrySetConfiguration(ModuleType moduleType, string parameterName, int parameterValue) =>
        CreatedEngine.trySetConfigurationInt(moduleType, parameterName, parameterValue);

    public bool TrySetConfiguration(ModuleType moduleType, string parameterName, float parameterValue) =>
        CreatedEngine.trySetConfigurationFloat(moduleType, parameterName, parameterValue);

    public void SetConfiguration(ModuleType moduleType, string parameterName, bool parameterValue) =>
        ThrowIfRejected(TrySetConfiguration(moduleType, parameterName, parameterValue));

    public void SetConfiguration(ModuleType moduleType, string parameterName, int parameterValue) =>
        ThrowIfRejected(TrySetConfiguration(moduleType, parameterName, parameterValue));

    public void SetConfiguration(ModuleType moduleType, string parameterName, float parameterValue) =>
        ThrowIfRejected(TrySetConfiguration(moduleType, parameterName, parameterValue));

    /// <inheritdoc cref="IVisionEngine.getKnownFrameCount"/>
    public int GetKnownFrameCount() => CreatedEngine.getKnownFrameCount();

    /// <inheritdoc cref="IVisionEngine.getActiveThreadCount"/>
    public int GetActiveThreadCount() => CreatedEngine.getActiveThreadCount();

    public void ForEachProfileSectionName(Action<string> body) => CreatedEngine.forEachProfileSectionName(body);

    /// <inheritdoc cref="IVisionEngine.getProfileAverage"/>
    public float GetProfileAverage(string sectionName) => CreatedEngine.getProfileAverage(sectionName);

    private static void ThrowIfRejected(bool isAccepted)
    {
        if (!isAccepted)
            throw new VexilVConfigException();
    }

    private sealed class WorldState
    {
        public bool singletonCreated;
    }
}
