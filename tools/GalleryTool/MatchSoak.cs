namespace Gallery;

/// <summary>Has one client enter and leave practice matches by pointer, and prints what it still holds after each.</summary>
internal static class MatchSoak
{
    private const double SecondsPlayed = 40;

    public static int Run(int matchCount)
    {
        using var shell = new TestShell().StartAtMainMenu(static player => player.SkipOnboarding());
        var pointer = shell.World.Add(new SceneObject("Player")).Add(new PointerPlayer { IsEnabled = false });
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
            var megabytes = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
            Console.WriteLine($"match {match}: {megabytes:F1} MB managed, {Environment.WorkingSet / 1e6:F0} MB in all");
        }
        return 0;
    }
}
