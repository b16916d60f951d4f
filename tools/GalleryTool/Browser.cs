/*
 * Shows one gallery page at a time in a window. Run chooses between two ways: a ClientPage goes to
 * RunClient, which steps a shell with a client and server of its own, and any other page gets a
 * world with a Browser in it. There the start, the arrow buttons and the keys all lead to Turn,
 * which removes the old page, opens the next and updates the title. The index of the current page
 * and the object built for it are the only state between turns.
 */
using Desktop;

namespace Gallery;

/// <summary>Lets a person click through the pages: by the buttons at the lower edge, or by Page Up and Page Down.</summary>
internal sealed class Browser : Component
{
    private static readonly Color Lacquer = Color32.Parse("#0E0A18E0");
    private static readonly Color Gold = Color32.Parse("#CAA05A");
    private static readonly Color Cream = Color32.Parse("#F3E8D2");

    private readonly Label title = new()
    {
        Size = 14,
        Color = Cream,
        Alignment = TextAlignment.MiddleCenter,
    };
    /// <summary>
    /// Null until the first Turn.
    /// </summary>
    private SceneObject? shown;
    private int place;

    /// <summary>
    /// Throws if the page is not in Page.All.
    /// </summary>
    private Browser(Page first) => place = Page.All.Index().First(it => it.Item == first).Index;

    public static int Run(Page first)
    {
        using var window = new Window("Gallery");
        if (first is ClientPage clientPage)
            return RunClient(window, clientPage);

        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        PrintLog(world);
        var browser = new Browser(first);
        // SurvivesSceneChange also protects the bar from Turn, which destroys the other roots of a
        // scene that a page has loaded.
        world.Add(
            new SceneObject("Browser")
            {
                SurvivesSceneChange = true,
                Components =
                [
                    new Canvas
                    {
                        Order = 1000,
                        ReferenceSize = new(UIRoot.Width, UIRoot.Height),
                        ShowsWholeReference = true,
                    },
                    browser,
                ],
                Children =
                [
                    new("Bar")
                    {
                        Rect = At(0.5f, 0, 360, 20),
                        Components = [new Image { Color = Lacquer }],
                        Children =
                        [
                            new("Title") { Components = [browser.title] },
                            Arrow("\u2039", 0, () => browser.Turn(-1)),
                            Arrow("\u203A", 1, () => browser.Turn(1)),
                        ],
                    },
                ],
            }
        );
        window.Run(world);
        return 0;
    }

    private static int RunClient(Window window, ClientPage page)
    {
        // A method group cannot be combined with +, hence the typed variable. The log is attached
        // first in both worlds, so it also catches what Show and ConfigureServer write.
        Action<World> printLog = PrintLog;
        using var shell = new TestShell(printLog + window.Show, printLog + page.ConfigureServer) { FailsOnErrors = false };
        page.Open(shell);
        // No window loop runs here, so this one has to step client and server until the player
        // stops.
        while (shell.Player.IsRunning)
        {
            shell.Cluster.Step();
            MainLoop.Sleep(TestCluster.FrameSeconds / 2);
        }
        return 0;
    }

    private static void PrintLog(World world) => world.Log.Written += static (_, text, _) => Console.Error.WriteLine(text);

    /// <summary>
    /// A turn by 0 opens the first page. It needs the World, which the constructor does not have
    /// yet.
    /// </summary>
    protected override void OnStarted() => Turn(0);

    protected override void OnUpdate()
    {
        var input = World.Get<Input>();
        if (input.IsTyped(Key.PageDown))
            Turn(1);
        if (input.IsTyped(Key.PageUp))
            Turn(-1);
    }

    /// <summary>
    /// The side is the anchor along the bar: 0 is its left end, 1 its right end.
    /// </summary>
    private static SceneObject Arrow(string sign, float side, Action turn) =>
        new(sign)
        {
            Rect = At(side, 0.5f, 48, 20),
            Components = [new Image { Color = Color.Clear }, new Button { OnClick = turn }],
            Children =
            [
                new("Sign")
                {
                    Components =
                    [
                        new Label(sign)
                        {
                            Size = 26,
                            Color = Gold,
                            Alignment = TextAlignment.MiddleCenter,
                        },
                    ],
                },
            ],
        };

    private void Turn(int by)
    {
        // Adding the count keeps the index from going negative. With 10 pages, one step back from
        // 0 gives (0 - 1 + 10) % 10 = 9, and one step on from 9 gives 0.
        place = (place + by + Page.All.Count) % Page.All.Count;
        shown?.Destroy();

        // The page may have loaded a scene in its place.
        if (World.Scenes.Active is { Name: not "" } scene)
        {
            // The roots are copied to a list first, because destroying them while enumerating the
            // scene could disturb the loop.
            foreach (var root in scene.Roots.Where(static root => !root.SurvivesSceneChange).ToList())
                root.Destroy();
        }
        shown = World.Add(Page.All[place].Open());
        title.Text = $"{Page.All[place]}   {place + 1} / {Page.All.Count}";
    }
}
