using System.Diagnostics;

/// <summary>For what the machine does in its own time: sockets, files, other processes.</summary>
public static class WorldWaiting
{
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(90);

    extension(World world)
    {
        /// <summary>Steps the world, by a millisecond each, until the condition holds. Never needed for what the world does itself.</summary>
        public void StepUntil(Func<bool> condition)
        {
            var waited = Stopwatch.StartNew();
            while (!condition())
            {
                if (waited.Elapsed > Limit)
                    throw new TimeoutException($"Nothing came within {Limit.TotalSeconds} s");
                world.Step(0.001);
                Thread.Yield();
            }
        }
    }
}
