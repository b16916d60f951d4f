using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Tarvel.Infrastructure;

/// <summary>The client's current user: the player's entity while there is one, and otherwise what the device has cached of it.</summary>
public sealed class UserClient
{
    private static readonly Logger logger = Logging.GetLogger(typeof(UserClient));

    private readonly Template offlineUserTemplate;
    private readonly OfflineProfileCache cache;
    private SceneObject? offlineObject;
    private OfflineUserClient? offlineUser;

    public UserClient(NetworkClient networkClient, Template offlineUserTemplate)
    {
        this.offlineUserTemplate = offlineUserTemplate;
        cache = new OfflineProfileCache(networkClient.ClientId);
        if (networkClient.PlayerNetworkEntity is { } player)
            GoOnline(player);
        else
            GoOffline();
        networkClient.OnPlayerCreated += GoOnline;
        networkClient.OnPlayerDestroyed += _ => GoOffline();
    }

    /// <summary>Null while offline. The other client halves are on the same object.</summary>
    public OnlineUserClient? OnlineUser { get; set; }

    [MemberNotNullWhen(true, nameof(OnlineUser))]
    public bool IsOnline => OnlineUser != null;

    /// <summary>The player's name, online or cached. Null if they have none.</summary>
    public DisplayName? DisplayName =>
        (IsOnline ? OnlineUser.DisplayName : offlineUser?.displayName) is { IsInitialised: true } name ? name : null;

    private void GoOnline(NetworkEntity player)
    {
        offlineObject?.DestroyNow();
        offlineObject = null;
        offlineUser = null;

        OnlineUser = player.Object.Get<OnlineUserClient>();
        foreach (var source in player.Object.GetAll<OfflineProfileBlockSource>())
        {
            source.OnOfflineDataChanged += () => Save(source);
            Save(source);
        }
    }

    private void GoOffline()
    {
        OnlineUser = null;
        offlineObject = offlineUserTemplate.Instantiate();
        foreach (var target in offlineObject.GetAll<OfflineProfileBlockTarget>())
            logger.Raise(Load, target);
        offlineUser = offlineObject.Get<OfflineUserClient>();
    }

    /// <summary>A cache that cannot be written is logged, and does not keep the player from playing.</summary>
    private void Save(OfflineProfileBlockSource source) =>
        logger.Raise(() => cache.SaveBlock(source.BlockName()!, source.BlockVersion(), source.ExportState()));

    private void Load(OfflineProfileBlockTarget target)
    {
        var type = target.GetType();
        if (type.GetCustomAttribute<OfflineProfileBlockTargetAttribute>() is not { } attribute)
            logger.LogError($"OfflineProfileBlock with missing OfflineProfileBlockAttribute: Type: {type.FullName}");
        else if (
            cache.TryLoadBlock(OfflineProfileBlockSourceExt.BlockName(attribute.offlineProfileBlockSource)!, out var version, out var data)
        )
            target.ImportState(version, data);
        else
            logger.LogWarning($"Missing OfflineProfileBlock data: Type: {type.FullName}");
    }
}
