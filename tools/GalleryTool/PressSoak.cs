namespace Gallery;

/// <summary>The long run of the <see cref="RandomPresser"/>. It needs no window.</summary>
internal static class PressSoak
{
    private const int OpponentCount = 3;

    public static int Run(string[] args)
    {
        var presses = args.Length > 0 ? int.Parse(args[0]) : 20_000;
        var seed = args.Length > 1 ? int.Parse(args[1]) : 1;
        using var shell = new TestShell { FailsOnErrors = false }.StartAtMainMenu(Prepare, withOnboarding: true);
        for (var i = 0; i < OpponentCount; i++)
            AddOpponent(shell);
        var presser = new RandomPresser(shell, seed);
        try
        {
            presser.Run(presses);
        }
        catch (InvalidOperationException failure)
        {
            Console.Error.WriteLine(failure.Message);
            return 1;
        }

        foreach (var (screen, count) in presser.PressesByScreen)
            Console.WriteLine($"{screen}: {count}");
        Console.WriteLine($"connections cut: {presser.Cuts}");
        return 0;
    }

    private static void Prepare(TestGameClient player)
    {
        player.SkipOnboarding();
        TestShell.GiveBelongings(player);
    }

    /// <summary>Adds a player who searches, declines, plays and drops out at random.</summary>
    private static void AddOpponent(TestShell shell)
    {
        var opponent = shell.Cluster.StartHeadlessPlayer(shell.Server, "Opponent");
        opponent.SkipOnboarding();
        opponent.Do(() => opponent.World.Add(new SceneObject("Opponent") { Components = [new RandomPlayer(static _ => { })] }));
    }
}
