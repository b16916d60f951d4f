using System.Numerics;

public sealed class ScreenFrameTests
{
    [Fact]
    public void RowsThatScrollAreAsWideAsTheWindow()
    {
        using var shell = new TestShell(static world => world.Get<Screen>().Size = new Vector2(1920, 720));
        shell.StartAtMainMenu(TestShell.GiveBelongings);
        Check(shell.Open<ClientStoreUI>());
        Check(shell.Open<ClientInventoryUI>());
        Check(shell.Open<ClientPlayAIUI>());

        static void Check(ClientUIScreen screen)
        {
            var row = screen.Object.GetInChildren<ScrollView>()!;
            row.Window.Width.ShouldBe(1920, screen.PageTitle);
            row.Content.Rect.Width.ShouldBeGreaterThanOrEqualTo(1920, screen.PageTitle); // or what fits would not be centred
        }
    }
}
