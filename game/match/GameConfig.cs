public enum MatchmakingType
{
    None,
    Casual,
    Ranked,
}

/// <summary>The settings of a match, as every seat gets them.</summary>
public sealed partial class GameConfig
{
    public GameConfig() { }

    public GameConfig(int numPlayers, MatchmakingType matchType, int tutorialID)
    {
        NumPlayers = numPlayers;
        MatchType = matchType;
        TutorialID = tutorialID;
    }

    public int NumPlayers { get; set; }

    public MatchmakingType MatchType { get; set; }

    /// <summary>The number of the tutorial, or 0 if the match is not a tutorial.</summary>
    public int TutorialID { get; set; }

    public string[] PlayerNames { get; set; } = [];

    public Playmat?[] Playmats { get; set; } = [];

    public CardBack?[] CardBacks { get; set; } = [];

    public int MinLevel { get; set; }
}
