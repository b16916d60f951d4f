/// <summary>Measures what code allocates in its steady state.</summary>
public static class Allocations
{
    private const int Runs = 5;

    /// <summary>
    /// Returns the fewest bytes that this thread allocated in one of several runs. Code that allocates does so in every
    /// run, while the runtime now and then adds a few kilobytes to a single one when other tests run beside it.
    /// </summary>
    public static long Measure(Action work)
    {
        var fewest = long.MaxValue;
        for (var run = 0; run < Runs; run++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            work();
            fewest = Math.Min(fewest, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return fewest;
    }
}
