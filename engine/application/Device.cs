using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Describes the machine, for error reports and analytics. The window fills in the graphics details.</summary>
public sealed class Device
{
    private const int Mebibyte = 1 << 20;

    public string OperatingSystem { get; set; } = RuntimeInformation.OSDescription;

    public string Model { get; set; } =
        FirstLine("/sys/devices/virtual/dmi/id/product_name") ?? RuntimeInformation.OSArchitecture.ToString();

    public string Processor { get; set; } = ProcessorName() ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>The system memory in mebibytes. <see cref="GraphicsMemory"/> has the same unit.</summary>
    public int Memory { get; set; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / Mebibyte);

    public string Graphics { get; set; } = "";

    public string GraphicsVersion { get; set; } = "";

    public int GraphicsMemory { get; set; }

    private static string? ProcessorName()
    {
        if (!File.Exists("/proc/cpuinfo"))
            return null;
        var line = File.ReadLines("/proc/cpuinfo").FirstOrDefault(static line => line.StartsWith("model name", StringComparison.Ordinal));
        return line?[(line.IndexOf(':') + 1)..].Trim();
    }

    private static string? FirstLine(string path)
    {
        try
        {
            return File.ReadLines(path).FirstOrDefault()?.Trim();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
