using System.Diagnostics;
using Desktop;

/// <summary>
/// Measures card faces under software rendering with no frame limit: faces per second, at one per frame, and the memory
/// of 200 high-resolution faces. Nothing is drawn to the window.
/// </summary>
internal static class FacesBenchmark
{
    private const int Faces = 200;
    private const int Rounds = 5;
    private const double Megabyte = 1e6;

    public static void Run()
    {
        VirtualScreen.Start();
        using var window = new Window("Measurement");
        using var world = new World(new Clock(runsByItself: true), randomSeed: 1);
        using var current = world.Enter();
        world.Log.Written += static (_, text, _) => Console.Error.WriteLine(text);
        window.Show(world);
        window.Renderer.IsScreenOff = true;
        var cards = CardRenderData.GetCardList().Take(Faces).ToList();
        var others = CardRenderData.GetCardList().Skip(Faces).ToList();

        DrawAll(others); // letters and frames are there from now on
        var before = ProcessMemory();
        DrawAll(cards);
        var faces = UICardManager.GetTextureInfo()!;
        Figures.Print("cache_mb", cards.Sum(card => window.Renderer.MemoryOf(faces[card])) / Megabyte);
        Figures.Print("process_grows_by_mb", (ProcessMemory() - before) / Megabyte);

        var seconds = new double[Rounds];
        for (var i = 0; i < Rounds; i++)
        {
            UICardManager.Instance.FlushTextures();
            seconds[i] = DrawAll(cards);
        }
        Figures.Print("faces_per_second", Faces / Figures.Median(seconds));

        double DrawAll(List<int> wanted)
        {
            var begin = world.Clock.RealTime;
            foreach (var card in wanted)
                UICardManager.RequestCardTextureHD(card);
            while (UICardManager.Instance.GetNumPendingJobs() > 0)
                world.Step(0);
            return world.Clock.RealTime - begin;
        }
    }

    private static long ProcessMemory()
    {
        GC.Collect();
        using var process = Process.GetCurrentProcess();
        return process.WorkingSet64;
    }
}
