using Tarvel.Infrastructure;

/// <summary>
/// Declares the components of a player's entity, on the server and on their own client. A new feature adds its halves
/// to the two lists.
/// </summary>
public sealed class PlayerEntity
{
    private static readonly IReadOnlySet<string> PresenceShownToFriends = new HashSet<string>
    {
        PresenceKeys.AvatarIcon,
        PresenceKeys.PublicPlayerActivity,
        PresenceKeys.MatchStartTime,
        PresenceKeys.LastLogoutTime,
    };

    /// <summary>Creates components to add after the listed ones, on whichever side this world is. Tests and tools set it.</summary>
    public Func<Component[]> CreateExtraComponents { get; set; } = static () => [];

    /// <summary>
    /// Listed components to leave out. Tests omit missions and achievements, so the fields that refer to those may be null.
    /// </summary>
    public IReadOnlyCollection<Type> OmittedComponents { get; set; } = [];

    /// <summary>Only its owner sees a player's entity. Players learn about each other through presence and lobbies.</summary>
    public static Template ServerTemplate { get; } = CreateTemplate("ServerUser", ServerComponents);

    public static Template ClientTemplate { get; } = CreateTemplate("ClientUser", ClientComponents);

    /// <summary>Stands in for the player's entity while the client has no server.</summary>
    public static Template OfflineTemplate { get; } =
        new(
            "OfflineUser",
            static () => new SceneObject("OfflineUser") { SurvivesSceneChange = true, Components = [new OfflineUserClient()] }
        );

    /// <summary>The server halves. They import their profile blocks, and start, in this order.</summary>
    private static IEnumerable<Component> ServerComponents()
    {
        yield return new NetworkVisibleToOne();
        yield return new OnlineUserServer();
        yield return new NewItemTrackerServer();
        yield return new FriendListServer { ClientPresenceProperties = PresenceShownToFriends };
        yield return new NearbyPlayersServer();
        yield return new AccountEventDispatcherServer();
        yield return new AccountLinkingServer
        {
            PermittedCodeTypesToCreate = [AccountLinkingCodeTypes.Device, AccountLinkingCodeTypes.CompanionApp],
            PermittedCodeTypesToConsumeAndLink = [AccountLinkingCodeTypes.Device],
        };
        yield return new InventoryServer();
        yield return new CardLibraryServer();
        yield return new DeckListServer();
        yield return new PayoutOpener();
        yield return new MissionComponentServer();
        yield return new OnboardingControllerServer(); // after the missions, because its import awards one
        yield return new StoreServer();
        yield return new AchievementComponentServer();
        yield return new TributeServer();
        yield return new UserLeaderboardsServer();
        yield return new AvailableUserListerServer();
        yield return new MatchmakingProfileServer();
        yield return new LobbyManagerServer();
        yield return new ServerChallengeManager();
        yield return new ActiveMatchPlayerServer();

        // Last, so that its first publication has the properties that the others set when they start.
        yield return new HostedEntityPresence();
    }

    private static IEnumerable<Component> ClientComponents()
    {
        yield return new TimeOffsetClient();
        yield return new OnlineUserClient();
        yield return new NewItemTrackerClient();
        yield return new FriendListClient();
        yield return new NearbyPlayersClient();
        yield return new AccountLinkingClient();
        yield return new InventoryClient();
        yield return new CardLibraryClient();
        yield return new DeckListClient();
        yield return new MissionComponentClient();
        yield return new OnboardingControllerClient();
        yield return new AchievementComponentClient();
        yield return new TributeClient();
        yield return new StoreClient();
        yield return new AvailableUserListerClient();
        yield return new MatchmakingProfileClient();
        yield return new LobbyManagerClient();
        yield return new ClientChallengeManager();
        yield return new ActiveMatchPlayerClient();
        yield return new InGameInteractionClient();
    }

    private static Template CreateTemplate(string name, Func<IEnumerable<Component>> createComponents) =>
        new(
            name,
            () =>
            {
                var entity = new NetworkEntity { networkTypeId = "Player", dataSyncMode = NetworkEntityDataSyncMode.EVERY_UPDATE };
                var settings = World.Current.Get<PlayerEntity>();
                var listed = createComponents().Where(component => !settings.OmittedComponents.Contains(component.GetType()));
                return new SceneObject(name) { Components = [entity, .. listed, .. settings.CreateExtraComponents()] };
            }
        );
}
