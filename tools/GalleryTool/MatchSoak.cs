using Desktop;

namespace Gallery;

/// <summary>
/// Has one client play practice matches by pointer, in a window on a virtual screen, and prints what it still holds after each. It
/// fails if the process grows after the third. It starts no garbage collection itself, because the client would have none either.
/// </summary>
internal static class MatchSoak
{
    /// <summary>Software rendering of every frame would take hours. The faces of cards are always rendered.</summary>
    private const int FramesPerDrawnFrame = 40;

    public static int Run(int matchCount)
    {
        if (matchCount < MemoryTrend.MinMatches)
        {
            Console.Error.WriteLine($"A trend needs at least {MemoryTrend.MinMatches} matches.");
            return 2;
        }

        VirtualScreen.Start(1280, 720);
        using var window = new Window("Matches");
        using var shell = new TestShell(window.Show);
        shell.World.During(FramePhase.Input, () => window.Renderer.IsScreenOff = shell.World.Clock.Frame % FramesPerDrawnFrame != 0);
        var player = shell.StartPracticeMatches();
        var trend = new MemoryTrend();
        for (var match = 1; match <= matchCount; match++)
        {
            shell.Cluster.AdvanceUntil(() => player.MatchesPlayed == match);
            shell.Cluster.LogLines.Clear();
            Console.WriteLine($"{trend.Add(Environment.WorkingSet)}, {window.Renderer.TextureCount} textures");
        }
        Console.WriteLine(trend);
        return trend.IsFlat ? 0 : 1;
    }
}
