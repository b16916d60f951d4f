using Desktop;

namespace Gallery;

/// <summary>
/// Has one client enter and leave practice matches by pointer, in a window on a virtual screen, and prints what it still holds
/// after each. It fails if the process keeps growing after the first matches.
/// </summary>
internal static class MatchSoak
{
    private const double SecondsPlayed = 40;
    private const int WarmUpMatches = 3;

    /// <summary>Optimised code and sprites that are shown for the first time add about 90 MB in 30 matches.</summary>
    private const double MaxGrowthMegabytes = 120;

    /// <summary>Software rendering of every frame would take hours. The faces of cards are always rendered.</summary>
    private const int FramesPerDrawnFrame = 40;

    public static int Run(int matchCount)
    {
        VirtualScreen.Start(1280, 720);
        using var window = new Window("Matches");
        using var shell = new TestShell(window.Show);
        shell.World.During(FramePhase.Input, () => window.Renderer.IsScreenOff = shell.World.Clock.Frame % FramesPerDrawnFrame != 0);
        shell.StartAtMainMenu(static player => player.SkipOnboarding());
        var pointer = shell.World.Add(new SceneObject("Player")).Add(new PointerPlayer { IsEnabled = false });
        List<double> processMegabytes = [];
        for (var match = 1; match <= matchCount; match++)
        {
            shell.StartPractice();
            shell.WaitForBoard();
            pointer.IsEnabled = true;
            shell.Cluster.Advance(SecondsPlayed);
            if (shell.Server.Matches.Any(static hosted => !hosted.HasFinished))
                shell.EndMatchAgainstAI(playerWins: match % 2 == 0);
            shell.WaitForMatchEnd();
            pointer.IsEnabled = false;
            shell.ClickThroughSequences();

            shell.Cluster.LogLines.Clear();
            var managedMegabytes = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
            processMegabytes.Add(Environment.WorkingSet / 1e6);
            Console.WriteLine(
                $"match {match}: {managedMegabytes:F0} MB managed, {window.Renderer.TextureCount} textures, {processMegabytes[^1]:F0} MB in all"
            );
        }
        if (matchCount <= WarmUpMatches)
            return 0;

        var growth = processMegabytes[^1] - processMegabytes[WarmUpMatches - 1];
        Console.WriteLine($"growth after match {WarmUpMatches}: {growth:F0} MB, where {MaxGrowthMegabytes} are allowed");
        return growth <= MaxGrowthMegabytes ? 0 : 1;
    }
}
