using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.LobbyFilter;

/// <summary>
/// Lists the open lobbies that suit a player, and creates one if there is none. A routine yields it to wait for the result.
/// </summary>
public abstract class FindOrCreateLobbies(MatchmakingType matchmakingType, string ratingKey, int playerLimit) : PolledWait
{
    private const int MaxResults = 10;
    private const ulong MaxLobbyAgeSeconds = 300;

    protected static readonly Logger logger = Logging.GetLogger(typeof(FindOrCreateLobbies));

    private readonly MatchmakingService service = NetworkServices.Instance.MatchmakingService!;
    private bool isDone;

    /// <summary>The nearest in strength first. Empty if creating a lobby failed. The player has joined none of them.</summary>
    public IReadOnlyList<LobbyId> FoundOrCreatedLobbies { get; private set; } = [];

    public override bool IsDone => isDone;

    /// <param name="window">How far a lobby's mean rating may be from <paramref name="rating"/>.</param>
    /// <param name="isAcceptable">Tests what the filters cannot express.</param>
    protected void Search(ProfileId profileId, float rating, float window, Func<Lobby, bool> isAcceptable)
    {
        var now = (ulong)World.Current.Clock.UtcNow.ToUnixTimeSeconds();
        var filters = CreateFilters(
            CreateFilter(LobbyFilterType.SlotsAvailable, 1),
            CreateFilter(LobbyFilterType.ResultCountFilter, MaxResults),
            CreateFilter(LobbyFilterType.LobbyVisibility, Lobby.LobbyVisibility.Public),
            CreateFilter(LobbyFilterType.MetaDataNumericExact, LobbyExt.MatchmakingTypeKey, (int)matchmakingType),
            CreateFilter(LobbyFilterType.NotPlayer, profileId),
            CreateFilter(LobbyFilterType.MetaDataString, LobbyExt.VersionKey, ServerSystemConfig.Instance.clientVersionRequirements),
            CreateFilter(LobbyFilterType.PlayerMetaDataNumericAverageNear, ratingKey, rating, window),
            CreateFilter(LobbyFilterType.MetaDataBoolExact, LobbyExt.MatchStartedKey, false),
            CreateFilter(LobbyFilterType.MetaDataNumericMin, LobbyExt.CreationTimeKey, now - MaxLobbyAgeSeconds)
        );
        service.ListLobbies(filters, HandleListed);

        void HandleListed(IEnumerable<Lobby> result)
        {
            var lobbies = result.ToList();
            logger.Log($"Found {lobbies.Count} matching search criteria");
            lobbies.RemoveAll(lobby => Math.Abs(lobby.GetAveragePlayerMetaDataValue(ratingKey) - rating) > window || !isAcceptable(lobby));
            if (lobbies.Count > 0)
                Finish(lobbies.ConvertAll(static lobby => lobby.LobbyId));
            else
                CreateLobby();
        }
    }

    private void CreateLobby()
    {
        var metaData = LobbyExt.CreateLobbyMetaData(matchmakingType);
        metaData[LobbyExt.MatchStartedKey] = false;
        LobbyIndex[] indexes =
        [
            LobbyIndex.CreateGlobalIndex(LobbyExt.MatchmakingTypeKey, LobbyIndexType.Numeric),
            LobbyIndex.CreateGlobalIndex(LobbyExt.VersionKey, LobbyIndexType.String),
            LobbyIndex.CreatePlayerIndex(ratingKey, LobbyIndexType.Numeric),
        ];
        logger.Log($"Creating Lobby:\nLobbyType: {matchmakingType}\nPlayerLimit: {playerLimit}\nMetaData: {LobbyExt.Describe(metaData)}");
        service.CreateLobby(LobbyType.Matchmade, Lobby.LobbyVisibility.Public, playerLimit, metaData, indexes, HandleCreated);

        void HandleCreated(bool success, LobbyId? lobbyId)
        {
            if (!success)
                logger.LogError("Could not create new Lobby!");
            Finish(success ? [lobbyId!] : []);
        }
    }

    private void Finish(IReadOnlyList<LobbyId> lobbyIds)
    {
        FoundOrCreatedLobbies = lobbyIds;
        isDone = true;
    }
}
