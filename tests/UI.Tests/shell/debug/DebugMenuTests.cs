public sealed class DebugMenuTests
{
    [Fact]
    public void TheCardBenchmarkRunsFromTheDebugMenuAndClosesToTheMainMenu()
    {
        using var shell = new TestShell(static world => world.Application.IsDevelopmentBuild = true).StartAtMainMenu();

        // Twice, because the first visit must leave nothing behind that blocks the second.
        for (var visit = 0; visit < 2; visit++)
        {
            shell.Press("Debug");
            shell.WaitFor<ClientDebugMenuUI>();
            shell.Press("Card Benchmark");
            shell.WaitUntil(() => shell.Shows("Loaded in"));
            shell.FindPressable().ShouldAllBe(static control => control.Object.GetInParents<CardRenderBenchmark>() != null);

            if (visit == 0)
                shell.Press("Close");
            else
                shell.Type(Key.Escape);
            shell.WaitFor<ClientMainMenuUI>();
            shell.World.Find<CardRenderBenchmark>().ShouldBeNull();
        }
    }
}
