using Tarvel.Infrastructure;

/// <summary>Searches by casual rating, and skips the lobbies of recent opponents.</summary>
public sealed class FindOrCreateCasualLobbies : FindOrCreateLobbies
{
    public FindOrCreateCasualLobbies(
        ProfileId profileId,
        int playerLimit,
        float cRating,
        float cRatingWindow,
        IEnumerable<ProfileId> recentPlayers
    )
        : base(MatchmakingType.Casual, LobbyPlayerExt.CasualRatingKey, playerLimit)
    {
        logger.Log($"Searching for lobbies. profileId: {profileId} cRating:  {cRating} cRatingWindow: {cRatingWindow}");
        Search(profileId, cRating, cRatingWindow, lobby => recentPlayers.All(player => lobby.GetLobbyPlayer(player) is null));
    }
}
