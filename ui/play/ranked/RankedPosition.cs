/// <summary>A place on the ladder. Brackets and divisions count up from 0, although players see them counted down.</summary>
public readonly record struct RankedPosition(RankedLeague League, int Bracket, int Division)
{
    public const int TopBracket = RankedLeagues.NORMAL_BRACKETS_PER_LEAGUE - 1;

    private const int TopDivision = RankedLeagues.NORMAL_DIVISIONS_PER_BRACKET - 1;

    /// <summary>Returns the position of a standing's points.</summary>
    public static RankedPosition Of(RankedMatchmakingData data) =>
        new(
            RankedLeagues.GetLeague(data.RankedPoints),
            RankedLeagues.GetBracket(data.RankedPoints),
            RankedLeagues.GetDivision(data.RankedPoints)
        );

    /// <summary>Returns the rank that the player holds. During a promotion series the points are already those of the rank above.</summary>
    public static RankedPosition Held(RankedMatchmakingData data)
    {
        var position = Of(data);
        return data.State switch
        {
            RankedState.LockedLeaguePromotion => new(position.League - 1, TopBracket, TopDivision),
            RankedState.LockedBracketPromotion => new(position.League, position.Bracket - 1, TopDivision),
            _ => position,
        };
    }
}
