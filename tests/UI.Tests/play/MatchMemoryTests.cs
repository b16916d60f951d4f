using System.Runtime.CompilerServices;

public class MatchMemoryTests
{
    private const int MatchCount = 6;
    private const int WarmUpMatches = 3;
    private const double SecondsPlayed = 15;

    /// <summary>The menu's cards have other frames each time, and a won deck adds its picture. Each takes 1.5 MB.</summary>
    private const double MaxExtraMegabytes = 8;

    [Fact]
    public void MatchesWithOtherCardsLeaveNoBoardsTexturesOrObjectsBehind()
    {
        var renderer = new TextureTracker();
        using var shell = new TestShell(world => world.Get<Screen>().Renderer = renderer);
        var player = shell.StartPracticeMatches();
        List<double> megabytes = [];
        List<int> objectCounts = [];

        for (var match = 1; match <= MatchCount; match++)
        {
            var board = PlayUntilForfeit(shell, playerWins: match % 2 == 0);
            shell.Cluster.AdvanceUntil(() => player.MatchesPlayed == match);

            board.IsAlive.ShouldBeFalse($"The board of match {match} is still in memory");

            // Otherwise the figure would depend on the collections that other tests cause.
            GC.Collect();
            megabytes.Add(renderer.Megabytes);
            objectCounts.Add(shell.World.Scenes.Loaded.SelectMany(static scene => scene.Roots).Sum(CountObjects));
        }

        megabytes.Max().ShouldBeLessThan(megabytes[..WarmUpMatches].Max() + MaxExtraMegabytes);
        objectCounts[(WarmUpMatches - 1)..].Distinct().ShouldHaveSingleItem();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference PlayUntilForfeit(TestShell shell, bool playerWins)
    {
        shell.WaitForBoard();
        var board = new WeakReference(UIManager.Instance);
        shell.Cluster.Advance(SecondsPlayed);
        shell.EndMatchAgainstAI(playerWins);
        return board;
    }

    /// <summary>Leaves out the menu's heroes and the deck list, which build one tree for each hero or deck when it is first shown.</summary>
    private static int CountObjects(SceneObject root) =>
        root.Components.Any(static component => component is MainMenuHeroSelector or ClientSelectDeckUI)
            ? 0
            : 1 + root.Children.Sum(CountObjects);

    /// <summary>Like a real renderer, it knows each texture from its first use until the garbage collector finds it unused.</summary>
    private sealed class TextureTracker : IRenderer
    {
        private readonly ConditionalWeakTable<Texture, object?> textures = [];

        public double Megabytes => textures.Sum(static entry => entry.Key.Width * entry.Key.Height * 4 / 1e6);

        public void Begin(DrawList list)
        {
            foreach (ref readonly var command in list.Commands)
            {
                if (command.Texture is { } texture)
                    textures.TryAdd(texture, null);
            }
        }

        public void Draw(DrawList list, in CameraPass pass) { }

        public void End(DrawList list) { }

        public void Copy(RenderTexture from, PixelTexture into)
        {
            textures.TryAdd(into, null);
            into.MarkDrawn();
        }

        public void Read(RenderTexture from, Span<Color32> into) => into.Clear();

        public void FreeUnusedTextures() => GC.Collect();
    }
}
