/// <summary>Measures a path with four bends: initialising it once, and rebuilding a strip of 64 quads along it.</summary>
internal static class SplineBenchmark
{
    /// <summary>
    /// The path is initialised by the first step and again by the measurement, while the strip is
    /// rebuilt inside whole steps, so its cost has to be found by subtraction.
    /// </summary>
    public static void Run()
    {
        using var world = new World(randomSeed: 1);
        using var scope = world.Enter();
        world.Get<Screen>().Renderer = new RecordingRenderer();
        var path = new UISpline
        {
            m_Is2D = true,
            m_IsLooping = true,
            m_SplinePointArray = new(new(new(-200, 0, 0)), new(new(0, 100, 0)), new(new(200, 0, 0)), new(new(0, -160, 0))),
        };
        var strip = new UISplineSprite { splinePath = path, height = 20 };
        world.Add(new SceneObject("Path") { Components = [path] });
        world.Add(new SceneObject("Page") { Components = [new Canvas()], Children = [new("Strip") { Components = [strip] }] });
        // One step runs before the measuring so that the first set-up of the new objects stays out
        // of the figures.
        world.Step(0);

        Figures.Print("path_initialised_us", Figures.Measure(path.InitSpline).Microseconds);
        Figures.Print("drawing_percents_us", Figures.Measure(() => path.CalcOptimisedSplinePercentages(70, 0.25f)).Microseconds);
        var still = Figures.Measure(() => world.Step(0)).Microseconds;
        // The cost of an unchanged step is taken off: 90 microseconds with a dirty strip and 30
        // for a still step would print 60.
        Figures.Print(
            "strip_us",
            Figures
                .Measure(() =>
                {
                    // Without this mark the step would only repeat the still one.
                    strip.SetSplineDirty();
                    world.Step(0);
                })
                .Microseconds - still
        );
    }
}
