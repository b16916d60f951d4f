/// <summary>Converts between ranked points and league, bracket and division. RankedLeagues.json names the leagues' icons.</summary>
public sealed class RankedLeagues : Asset
{
    public const int NORMAL_LEAGUE_COUNT = 5;
    public const int NORMAL_BRACKETS_PER_LEAGUE = 3;
    public const int NORMAL_DIVISIONS_PER_BRACKET = 3;
    public const int POINTS_PER_DIVISION = 10;
    public const int POINTS_PER_BRACKET = POINTS_PER_DIVISION * NORMAL_DIVISIONS_PER_BRACKET;
    public const int POINTS_PER_LEAGUE = POINTS_PER_BRACKET * NORMAL_BRACKETS_PER_LEAGUE;
    public const int MASTER_LEAGUE_POINTS = POINTS_PER_LEAGUE * NORMAL_LEAGUE_COUNT;
    public const int GAMES_FOR_INITIAL_PLACEMENT = 5;
    public const int GAMES_FOR_NEW_SEASON_PLACEMENT = 5;
    public const int GAMES_FOR_BRACKET_PROMOTION = 3;
    public const int GAMES_FOR_LEAGUE_PROMOTION = 5;
    public const int GAMES_FOR_DIVISION_DEMOTION = 2;
    public const int GAMES_FOR_BRACKET_DEMOTION = 3;

    public static RankedLeagues Instance => World.Current.Resources.Get<RankedLeagues>()!;

    /// <summary>Sprite names, in the order of <see cref="RankedLeague"/>.</summary>
    public string[] leagueIcons { get; init; } = [];

    public string unrankedAndUnknownIcon { get; init; } = "";

    public static RankedLeague GetLeague(int rankedPoints) => (RankedLeague)(CapAtMaster(rankedPoints) / POINTS_PER_LEAGUE);

    /// <summary>Returns the bracket within the league. 0 is the lowest.</summary>
    public static int GetBracket(int rankedPoints) => CapAtMaster(rankedPoints) % POINTS_PER_LEAGUE / POINTS_PER_BRACKET;

    /// <summary>Returns the division within the bracket. 0 is the lowest.</summary>
    public static int GetDivision(int rankedPoints) => CapAtMaster(rankedPoints) % POINTS_PER_BRACKET / POINTS_PER_DIVISION;

    public static int GetLeagueStartRankedPoints(RankedLeague league) => (int)league * POINTS_PER_LEAGUE;

    public static int GetBracketStartRankedPoints(RankedLeague league, int bracket) =>
        GetLeagueStartRankedPoints(league) + bracket * POINTS_PER_BRACKET;

    public static int GetDivisionStartRankedPoints(RankedLeague league, int bracket, int division) =>
        GetBracketStartRankedPoints(league, bracket) + division * POINTS_PER_DIVISION;

    /// <summary>Returns the name of the league's sprite.</summary>
    public string GetLeagueSprite(RankedLeague league) => leagueIcons[(int)league];

    /// <summary>Returns the name of the sprite for a player without a league.</summary>
    public string GetUnrankedAndUnknownSprite() => unrankedAndUnknownIcon;

    private static int CapAtMaster(int rankedPoints) => Math.Min(rankedPoints, MASTER_LEAGUE_POINTS);
}
