using System.Runtime.InteropServices;

namespace Engine;

/// <summary>What the program runs on, for reports. The window fills in what it learns about graphics.</summary>
public sealed class Device
{
    private const int Mebibyte = 1 << 20;

    public string OperatingSystem { get; set; } = RuntimeInformation.OSDescription;

    public string Model { get; set; } =
        FirstLine("/sys/devices/virtual/dmi/id/product_name") ?? RuntimeInformation.OSArchitecture.ToString();

    public string Processor { get; set; } = ProcessorName() ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>In mebibytes, as is that of the graphics card.</summary>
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
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
