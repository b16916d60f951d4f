public sealed class NavigationTests : IDisposable
{
    private readonly TestShell shell = new TestShell().Start([
        typeof(Root),
        typeof(A),
        typeof(B),
        typeof(TabX),
        typeof(TabY),
        typeof(Bare),
        typeof(Usual),
        typeof(ClientUIOnboardingController),
    ]);

    private ClientUI UI => shell.UI;

    /// <summary>Each step is a screen's name, after "r:" to replace or "u:" to unwind.</summary>
    [Theory]
    [InlineData("Root A B", "B A Root")]
    [InlineData("Root A B A", "A B Root")]
    [InlineData("Root A B TabX u:A", "A Root")]
    [InlineData("Root A u:B", "B A Root")]
    [InlineData("Root A TabX r:TabY r:TabX", "TabX A Root")]
    [InlineData("A B Root", "Root")]
    public void BackWalksThroughTheHistory(string steps, string expected)
    {
        foreach (var step in steps.Split(' '))
        {
            var mode =
                step.StartsWith("r:") ? NavigationMode.Replace
                : step.StartsWith("u:") ? NavigationMode.Unwind
                : NavigationMode.Push;
            UI.SwitchScreen(UI.GetScreen(GetType().GetNestedType(step.Split(':')[^1])!), mode);
            shell.Wait(0.5);
        }

        List<string> history = [];
        while (history.LastOrDefault() != UI.CurrentScreen!.GetType().Name)
        {
            history.Add(UI.CurrentScreen.GetType().Name);
            shell.World.FindAll<ClientUIScreen>().Where(static screen => screen.IsLive).ShouldBe([UI.CurrentScreen]);
            UI.NavigateBack();
            shell.Wait(0.5);
        }
        string.Join(' ', history).ShouldBe(expected);
    }

    [Fact]
    public void OverlappingSwitchesTakeEffectInOrderAndGiveThePointerBack()
    {
        List<ClientUIScreen?> changes = [];
        UI.OnScreenChanged += changes.Add;

        var first = UI.SwitchScreen<A>();
        shell.Cluster.Step();
        var second = UI.SwitchScreen<B>();
        UI.CurrentScreen.ShouldBeNull();
        UI.ScreensCanvasGroup.BlocksPointer.ShouldBeFalse();
        shell.Wait(0.5);

        changes.ShouldBe([first, second]);
        UI.ScreensCanvasGroup.BlocksPointer.ShouldBeTrue();
        UI.ScreensCanvasGroup.Alpha.ShouldBe(1);
        UI.SwitchScreen<ClientOptionsUI>().ShouldBeNull();
    }

    [Fact]
    public void OverlaysFollowTheScreenAndTheMatch()
    {
        var overlay = UI.GetOverlay<Usual>()!;
        shell.Open<A>();
        overlay.IsLive.ShouldBeTrue();
        shell.Open<Bare>();
        overlay.IsLive.ShouldBeFalse();
        shell.Open<B>();

        shell.World.Scenes.LoadAdditive(ClientUI.GameSceneName);
        shell.WaitUntil(() => UI.IsInGame);
        UI.CurrentScreen.ShouldBeNull();
        overlay.IsLive.ShouldBeFalse();

        var visibleCount = 0;
        UI.OnFrontendNextVisibleOrImmediately += () => visibleCount++;
        visibleCount.ShouldBe(0);
        UI.ExitRunningGame();
        shell.Open<A>();
        shell.Open<B>();
        visibleCount.ShouldBe(1);
        UI.IsInGame.ShouldBeFalse();
    }

    public void Dispose() => shell.Dispose();

    [ClientTopBar(ClientTopBarAttribute.TopLeftButtonFunctionType.Options, showHomeButton: false, lowProfileMode: false)]
    public sealed class Root : ClientUIScreen;

    public sealed class A : ClientUIScreen;

    public sealed class B : ClientUIScreen;

    [ClientUINavigationReplaceGroup("Tabs")]
    public sealed class TabX : ClientUIScreen;

    [ClientUINavigationReplaceGroup("Tabs")]
    public sealed class TabY : ClientUIScreen;

    [ClientUIOverlay(typeof(Usual), show: false)]
    public sealed class Bare : ClientUIScreen;

    public sealed class Usual : ClientUIOverlay
    {
        public override bool VisibleInGame => false;

        public override bool VisibleOnFrontendByDefault => true;
    }
}
