public class RandomPresserTests
{
    /// <summary>The short form of <c>tools/gallery soak</c>.</summary>
    [Fact]
    public void PressingAtRandomBreaksNothing()
    {
        using var shell = new TestShell().StartAtMainMenu(TestShell.GiveBelongings);
        var presser = new RandomPresser(shell, seed: 1);

        presser.Run(presses: 400);

        presser.PressesByScreen.Count.ShouldBeGreaterThan(2);
    }
}
