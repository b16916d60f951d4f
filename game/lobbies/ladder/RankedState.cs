/// <summary>The series that a ranked player is in. During a series their points stand still. The numbers are saved.</summary>
public enum RankedState
{
    Unlocked,
    LockedInitialPlacement,
    LockedNewSeasonPlacement,
    LockedBracketPromotion,
    LockedLeaguePromotion,
    LockedDivisionDemotion,
    LockedBracketDemotion,
}
