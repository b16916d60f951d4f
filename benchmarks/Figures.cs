using System.Diagnostics;
using System.Globalization;

/// <summary>Timing and statistics helpers that all benchmarks share.</summary>
internal static class Figures
{
    /// <summary>
    /// Repeats the work for some seconds after a warm-up. Returns its median time, which resists other load, and its
    /// allocations.
    /// </summary>
    public static (double Microseconds, double Bytes) Measure(Action work, double seconds = 3)
    {
        var times = new List<double>(1_000_000);
        Repeat(work, seconds / 3, times);
        GC.Collect();
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Repeat(work, seconds, times);
        var bytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
        return (Median(times), (double)bytes / times.Count);
    }

    public static double Median(IEnumerable<double> values) => Percentile(values, 50);

    /// <summary>Returns the value that <paramref name="percent"/> in 100 values are below. The percentage must be less than 100.</summary>
    public static double Percentile(IEnumerable<double> values, int percent)
    {
        var sorted = values.Order().ToList();
        return sorted[sorted.Count * percent / 100];
    }

    public static void Print(string name, double number) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name}: {number:0.###}"));

    private static void Repeat(Action work, double seconds, List<double> times)
    {
        times.Clear();
        var beginning = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(beginning).TotalSeconds < seconds && times.Count < times.Capacity)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
    }
}
