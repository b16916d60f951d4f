public sealed class TopBarTests : IDisposable
{
    private readonly TestShell shell = new TestShell().StartAtMainMenu();

    private ClientTopBarOverlayUI Bar => shell.UI.TopBarOverlay;

    [Fact]
    public void FrozenAmountsAreCountedUpOnACopyAndCatchUpAfterwards()
    {
        var coins = ProgressionConfig.Instance.basicCurrency;
        var display = Bar.GetCurrencyDisplay(coins)!;
        Bar.SetCurrencyAutoRefresh(autoRefresh: false, refreshImmediately: false);
        shell.Player.Give(coins.PayoutId, 175);

        var flights = new[] { 100, 75 }.Select(amount => Bar.Highlighter.FlyToCurrency(coins, amount, AddFlyer())).ToList();
        shell.WaitUntil(() => flights.TrueForAll(static flight => flight.HasEnded));
        display.Text.Text.ShouldBe("0");
        shell.Shows("175").ShouldBeTrue();

        Bar.Highlighter.ClearHighlighting();
        shell.Cluster.Step();
        shell.Shows("175").ShouldBeFalse();
        Bar.SetCurrencyAutoRefresh(autoRefresh: true, refreshImmediately: true);
        display.Text.Text.ShouldBe("175");
    }

    [Fact]
    public void TheLootButtonFollowsTheInventoryOfEachLogin()
    {
        Bar.LootButtonDisplayControl.IsActive.ShouldBeFalse();
        shell.CutConnection();
        shell.WaitUntil(static () => LocalPlayer.IsOnline);
        shell.Wait(0.5);

        shell.Player.Give("booster", 2);
        shell.Player.Give("chest");

        Bar.LootButtonDisplayControl.IsActive.ShouldBeTrue();
        Bar.LootUnseenBadge.BadgeCount.ShouldBe(3);
    }

    [Fact]
    public void OnlyTheLatestTitleOfASlideIsShown()
    {
        var title = shell.World.Find<TopBarTitle>()!;
        HashSet<string> shown = [];

        Bar.ChangeTitleText("First", animateChange: true);
        shell.Cluster.Step();
        Bar.ChangeTitleText("Second", animateChange: false);
        shell.WaitUntil(() => shown.Add(title.Text) && title.Text == "SECOND");

        shown.ShouldBe(["DUSKMIRE", "SECOND"]);
    }

    public void Dispose() => shell.Dispose();

    private static SceneObject AddFlyer() =>
        UIRoot.Instance.SharedCanvas(UILayers.Drag).Add(Kit.Icon("coin", Rects.At(0.5f, 0.5f, 40, 40)));
}
