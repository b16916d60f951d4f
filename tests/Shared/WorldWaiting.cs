using System.Diagnostics;

/// <summary>Steps a world until something has happened, or for a time.</summary>
public static class WorldWaiting
{
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(60);

    extension(World world)
    {
        /// <summary>Steps the world for <paramref name="seconds"/> of its own clock.</summary>
        public void StepFor(double seconds, double frameSeconds)
        {
            for (var frames = (int)Math.Round(seconds / frameSeconds); frames > 0; frames--)
                world.Step(frameSeconds);
        }

        /// <summary>Steps the world until the condition holds, and throws after <paramref name="maxFrames"/> frames.</summary>
        public void StepUntil(Func<bool> condition, double frameSeconds, int maxFrames)
        {
            for (var frame = 0; !condition(); frame++)
            {
                if (frame == maxFrames)
                    throw new TimeoutException($"The condition did not hold within {maxFrames} frames");
                world.Step(frameSeconds);
            }
        }

        /// <summary>
        /// Steps the world until the condition holds, with a limit in real time. Use it to wait for sockets, files or processes.
        /// </summary>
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
