namespace Gallery;

/// <summary>Starts every kind of match that one device can host.</summary>
public sealed class BoardPlay : Page
{
    private static readonly (string Name, Func<BoardCouch> CreateHost)[] Modes =
    [
        ("Against the AI", static () => new() { mode = BoardCouch.Mode.VersusAI }),
        ("Two players", static () => new() { mode = BoardCouch.Mode.TwoPlayer }),
        ("AI against AI", AIAgainstAI),
        ("Challenge", Challenge),
        ("Tutorial 1", static () => Tutorial(1)),
        ("Tutorial 2", static () => Tutorial(2)),
        ("Tutorial 3", static () => Tutorial(3)),
    ];

    public override SceneObject Open() => Build();

    public override SceneObject Build()
    {
        var page = new SceneObject("Page");
        var menu = page.Add(UIRoot.Canvas("Modes", UILayers.Screen, ScreenFrame.Create("Modes")));
        var buttons = Modes.Select(mode => Kit.Button(mode.Name, Top(64), new Button { OnClick = () => Start(mode.CreateHost) }));
        menu.Add(Kit.Column(Center(340, 0), gap: 16, [.. buttons]));
        return page;

        void Start(Func<BoardCouch> createHost)
        {
            menu.IsActive = false;
            page.Add(new LocalMatches(createHost));
        }
    }

    private static BoardCouch Tutorial(int number) => new() { mode = BoardCouch.Mode.Tutorial, tutorialID = number };

    private static BoardCouch Challenge() =>
        new() { mode = BoardCouch.Mode.Challenge, challenge = World.Current.Resources.GetAll<AIChallenge>()[0] };

    private static BoardCouch AIAgainstAI()
    {
        var host = new BoardCouch { mode = BoardCouch.Mode.AIvAI };
        host.Board.decks = [CardsAsset.Instance[0], CardsAsset.Instance[1]];
        return host;
    }
}
