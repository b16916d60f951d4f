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

    /// <summary>0 when the match is no tutorial.</summary>
    public int TutorialID { get; set; }

    public string[] PlayerNames { get; set; } = [];

    public Playmat?[] Playmats { get; set; } = [];

    public CardBack?[] CardBacks { get; set; } = [];

    public int MinLevel { get; set; }
}
