/// <summary>The placement at the start of a season.</summary>
public sealed class ClientRankedNewSeasonUI()
    : PlacementView(RankedLeagues.GAMES_FOR_NEW_SEASON_PLACEMENT, DescribeGoal(RankedState.LockedNewSeasonPlacement));
