using System.Diagnostics;
using System.Globalization;

/// <summary>How measurements are taken and written, so that all of them can be compared over time.</summary>
internal static class Figures
{
    /// <summary>
    /// Repeats the work for some seconds after it is warm. The median tells what it costs while the machine has other
    /// things to do now and then.
    /// </summary>
    public static (double Microseconds, double Bytes) Measure(Action work, double seconds = 3)
    {
        var times = new List<double>(1_000_000);
        Repeat(work, seconds / 3, times);
        GC.Collect();
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Repeat(work, seconds, times);
        var bytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
        times.Sort();
        return (times[times.Count / 2], (double)bytes / times.Count);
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
