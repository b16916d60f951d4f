using Tarvel.Infrastructure;

/// <summary>Searches by ranked points.</summary>
public sealed class FindOrCreateRankedLobbies : FindOrCreateLobbies
{
    /// <param name="loosenMatching">True also accepts players who still search with a narrower window.</param>
    public FindOrCreateRankedLobbies(ProfileId profileId, int playerLimit, int rankedPoints, int rankedPointsWindow, bool loosenMatching)
        : base(MatchmakingType.Ranked, LobbyPlayerExt.RankedPointsKey, playerLimit)
    {
        logger.Log($"Searching for lobbies. profileId: {profileId} rankedPoints:  {rankedPoints} pointsWindow: {rankedPointsWindow}");
        Search(
            profileId,
            rankedPoints,
            rankedPointsWindow,
            lobby => loosenMatching || lobby.GetAveragePlayerMetaDataValue(LobbyPlayerExt.RankedPointsWindowKey) >= rankedPointsWindow
        );
    }
}
