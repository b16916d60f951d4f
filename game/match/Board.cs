/// <summary>
/// One match: its seats, its players, and what they share. The rules run on one thread at a time; while they wait for a
/// seat the main thread may look at the match.
/// </summary>
public sealed partial class Board
{
    public const int maxHealth = PlayerState.MaxHealth;
    public const int firstActionTime = 60;
    public const int nextActionTime = 30;

    internal static readonly Logger Errors = Logging.GetLogger(typeof(Board));

    private readonly List<IController> controllers = [];

    /// <summary>In seat order, which is the order of turns.</summary>
    public Player[] players = [];

    public EventLog EventLog { get; } = new();

    /// <summary>Matches of one world share its random generator. A simulation, or a trial of an AI, brings its own.</summary>
    public RandomEntry Random
    {
        get => field ??= RandomNumber.Entry();
        set;
    }

    /// <summary>
    /// Shuffles draw from a cryptographic source instead of <see cref="Random"/>. Set for hosted matches: from a few of its
    /// own cards a client could work out the seeded generator's state, and with it both decks.
    /// </summary>
    public bool ShufflesSecurely { get; set; }

    /// <summary>Answers where a seat does not.</summary>
    public ISeatRules SeatRules { get; set; } = new AIRules();

    /// <summary>How the match's AI seats weigh things.</summary>
    public AIProfile m_AIProfile { get; set; } = new();

    /// <summary>Whether AIs choose cards by score. If not, they pick at random.</summary>
    public bool useNewAI { get; set; } = true;

    /// <summary>Without it AIs pick buffs by their value alone.</summary>
    public bool useNewBuffSelection { get; set; } = true;

    /// <summary>An AI tries moves on the live match.</summary>
    public bool IsAITestingCards { get; set; }

    public MatchmakingType MatchType { get; private set; }

    public IMatchHost? ActiveMatch { get; private set; }

    public GameConfig? GameConfig { get; private set; }

    public bool IsTutorial { get; private set; }

    /// <summary>The tutorial's number less 1; -1 when the match is none.</summary>
    public int TutorialID { get; private set; } = -1;

    public int ActivePlayerIndex { get; private set; }

    public List<IController> Controllers => controllers;

    /// <summary>Where the match's cards are examined, what they have made use of.</summary>
    public EffectTally? Tally { get; init; }

    /// <summary>Effect passes that no card can answer are skipped. A test switches it off to show that this changes nothing.</summary>
    internal bool TakesShortCuts { get; set; } = true;

    /// <summary>Scratch space of the shuffle.</summary>
    internal CardList ShuffledDeck { get; } = new(PlayerState.UsualDeck);

    /// <summary>How many effects run inside each other now.</summary>
    internal int EffectNesting { get; set; }

    /// <summary>How many the outermost of them has set off so far.</summary>
    internal int EffectsInChain { get; set; }

    public Player GetPlayer(int playerID) => players[playerID];

    public IController GetController(Player player) => controllers[player.ID];

    public bool IsActivePlayer(Player _Player) => players[ActivePlayerIndex] == _Player;

    public Player? Find(Predicate<Player> match) => Array.Find(players, match);
}
