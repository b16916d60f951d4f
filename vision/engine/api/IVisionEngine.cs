namespace Tarvel.Vision;

/// <summary>The engine's life cycle, input, settings and counters. All calls come from the main thread.</summary>
public interface IVisionEngine
{
    void create();

    /// <summary>Disables all modules and waits for their threads.</summary>
    void destroy();

    void enableModule(ModuleType moduleType);

    /// <summary>The module forgets its targets and its settings.</summary>
    void disableModule(ModuleType moduleType);

    bool moduleIsEnabled(ModuleType moduleType);

    /// <summary>Copies the luminance of a frame within the call, and analyses it later.</summary>
    /// <param name="cameraFocalLength">In the same unit of length as the sensor's size.</param>
    /// <param name="captureTimestamp">In milliseconds.</param>
    FrameId provideInputFrame(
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
    );

    /// <summary>Works before <see cref="create"/>, as does <see cref="getConfigurationKey"/>.</summary>
    int getConfigurationKeyCount(ModuleType moduleType);

    bool getConfigurationKey(ModuleType moduleType, int parameterIndex, out VexilV.ConfigurationKey key);

    /// <summary>False for an unknown name or a setting of another type, as in the five methods that follow.</summary>
    bool tryGetConfigurationBool(ModuleType moduleType, string parameterName, out bool value);

    bool tryGetConfigurationInt(ModuleType moduleType, string parameterName, out int value);

    bool tryGetConfigurationFloat(ModuleType moduleType, string parameterName, out float value);

    bool trySetConfigurationBool(ModuleType moduleType, string parameterName, bool value);

    bool trySetConfigurationInt(ModuleType moduleType, string parameterName, int value);

    bool trySetConfigurationFloat(ModuleType moduleType, string parameterName, float value);

    /// <summary>How many recent frames the engine still holds.</summary>
    int getKnownFrameCount();

    /// <summary>How many modules are at work right now.</summary>
    int getActiveThreadCount();

    void forEachProfileSectionName(Action<string> body);

    /// <summary>The mean duration of a section in milliseconds; 0 for an unknown name.</summary>
    float getProfileAverage(string sectionName);
}
