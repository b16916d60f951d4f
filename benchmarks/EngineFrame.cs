/// <summary>One frame with 10,000 components to update and 10,000 routines to resume, beside 10,000 inactive objects.</summary>
internal static class EngineFrame
{
    private const int Count = 10_000;

    private sealed class Mover : Component
    {
        /// <summary>
        /// Grows by two per frame, once from the update and once from the routine, so both do
        /// equally small work and the engine's own cost dominates.
        /// </summary>
        public int Moves { get; private set; }

        protected override void OnStarted() => Run(Forever());

        protected override void OnUpdate() => Moves++;

        private IEnumerator<Wait?> Forever()
        {
            while (true)
            {
                Moves++;
                yield return null;
            }
        }
    }

    public static void Run()
    {
        using var world = new World();
        using var current = world.Enter(); // as the main loop does, once for all frames
        for (var i = 0; i < Count; i++)
            world.Add(new SceneObject { Components = [new Mover()] });
        // Only this parent is set inactive. Its 10,000 children are hidden through it, so the
        // frame shows what skipping them costs.
        var hidden = world.Add(new SceneObject { IsActive = false });
        for (var i = 0; i < Count; i++)
            hidden.Add(new SceneObject { Components = [new Mover()] });

        // A second of warm-up frames comes first, which keeps the start of the routines out of the
        // figures.
        var (time, bytes) = Figures.Measure(() => world.Step(1.0 / 60));
        Figures.Print("frame_us", time);
        Figures.Print("bytes_per_frame", bytes);
    }
}
