/// <summary>The placement of a player who has never had a rank.</summary>
public sealed class ClientRankedUnrankedUI()
    : PlacementView(RankedLeagues.GAMES_FOR_INITIAL_PLACEMENT, DescribeGoal(RankedState.LockedInitialPlacement));
