using System.Diagnostics;

namespace Tarvel.Vision;

/// <summary>Mean durations of named sections. Thread-safe.</summary>
internal sealed class Profiler
{
    private readonly Lock gate = new();
    private readonly Dictionary<string, (double TotalMilliseconds, int Count)> sections = [];

    /// <summary>Measures until the result is disposed.</summary>
    public Measurement Measure(string section) => new(this, section, Stopwatch.GetTimestamp());

    public string[] GetSectionNames()
    {
        lock (gate)
            return [.. sections.Keys];
    }

    public float GetAverageMilliseconds(string section)
    {
        lock (gate)
            return sections.TryGetValue(section, out var sum) ? (float)(sum.TotalMilliseconds / sum.Count) : 0;
    }

    private void Add(string section, double milliseconds)
    {
        lock (gate)
        {
            var (total, count) = sections.GetValueOrDefault(section);
            sections[section] = (total + milliseconds, count + 1);
        }
    }

    public readonly struct Measurement(Profiler profiler, string section, long start) : IDisposable
    {
        public void Dispose() => profiler.Add(section, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }
}
