using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.DisplayName;

/// <summary>The server half of the user: who the player is to others. Its client half is <see cref="OnlineUserClient"/>.</summary>
[ProfileBlock("RootUser", 1, 1)]
[NetworkSyncId("RootUser")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed partial class OnlineUserServer : NetworkBehaviour, ProfileContainer
{
    private const string DisplayNameSpace = "duskmiretcg.user";
    private const int MaxDeviceTokenLength = 4096;

    private readonly ProgressionConfig config = ProgressionConfig.Instance;

    // Each name costs the server several writes to its disk, or a warning in its log.
    private readonly RateLimiter nameRequests = new(burst: 20, refillSeconds: 3);

    private readonly DisplayNameRef displayName = new();
    private readonly SyncString puid = new();
    private readonly SyncString homeCountry = new();
    private readonly SyncValueBool _privateMode = new();

    /// <summary>Each token costs the push service two requests and two stored subscriptions.</summary>
    private readonly RateLimiter deviceTokenLimiter = new(burst: 10, refillSeconds: 60);

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    [AutoWired]
    private readonly InventoryServer inventory = null!;

    [AutoWired]
    private readonly HostedEntityPresence presence = null!;

    /// <summary>When the player came online, in <see cref="Clock.RealTime"/>.</summary>
    private double? timeStart;
    private int playTimeSeconds;

    /// <summary>Null until the player has chosen a name.</summary>
    public DisplayName? DisplayName => displayName.Value;

    public string? Puid => puid.Value;

    /// <summary>An ISO country code, or null if none is known.</summary>
    public string? HomeCountry => homeCountry.Value;

    public bool PrivateMode
    {
        get => _privateMode.Value;
        set
        {
            _privateMode.Value = value;
            presence.SetProperty(PresenceKeys.PrivateMode, value);
        }
    }

    /// <summary>Sets what the services keep outside the profile blocks. The login calls this before the import.</summary>
    public void SetIdentity(DisplayName? name, string? publicId)
    {
        displayName.Value = name;
        puid.Value = publicId;
    }

    public void ImportState(SimpleJsonReader? reader)
    {
        homeCountry.Value = reader?.GetProperty<string?>("homeCountry");
        PrivateMode = reader?.GetProperty<bool>("privateMode") ?? false;
        playTimeSeconds = reader?.GetPropertyOrDefault<int>("totalPlayTime") ?? 0;
        ImportExperience(reader);
        ImportCosmetics(reader);

        if (!LeaderboardConfiguration.IsCountryCodeSupported(homeCountry.Value))
            homeCountry.Value = sessionComponent.SessionData.geoIpIsoCountryCode;
    }

    public void ExportState(SimpleJsonWriter writer)
    {
        var sessionSeconds = World.Current.Clock.RealTime - timeStart ?? 0;
        writer.AddProperty("homeCountry", homeCountry.Value);
        writer.AddPropertyDictionary("xpPerOrder", xpPerOrder);
        writer.AddProperty("privateMode", PrivateMode);
        writer.AddProperty("avatarPayoutId", Avatar.PayoutId);
        writer.AddProperty("playmatPayoutId", Playmat.PayoutId);
        writer.AddProperty("cardBackPayoutId", CardBack.PayoutId);
        ExportStamps(writer);
        writer.AddProperty("dailyVictoriesDay", dailyVictoriesDay);
        writer.AddProperty("dailyVictoriesCount", dailyVictoriesCount);
        writer.AddProperty("totalPlayTime", playTimeSeconds + (int)sessionSeconds);
    }

    [NetworkRPC]
    public void SetPrivateMode(bool privateMode)
    {
        PrivateMode = privateMode;
        sessionComponent.RequestSave();
    }

    [NetworkRPC]
    public void SetDisplayName(
        string desiredBaseName,
        DisplayNameExternalSource externalSource,
        bool allowOverwrite,
        Action<DisplayNameChangeReply> reply
    )
    {
        if (string.IsNullOrEmpty(desiredBaseName))
        {
            reply(new DisplayNameChangeReply(success: false, ValidationResult.TooShort));
            return;
        }
        if (!allowOverwrite && DisplayName is { IsInitialised: true })
        {
            reply(new DisplayNameChangeReply(success: false, ValidationResult.NameAlreadySet));
            return;
        }

        // The name service logs every name that it refuses, and this one could be thousands of characters long.
        if (desiredBaseName.Length > DisplayName.MAX_DISPLAYNAME_LENGTH)
        {
            reply(new DisplayNameChangeReply(success: false, DisplayName.ValidateDisplayName(desiredBaseName, externalSource)));
            return;
        }
        if (!nameRequests.TryTake())
        {
            reply(new DisplayNameChangeReply(success: false, ValidationResult.Valid));
            return;
        }

        // Platform names skip the expletive filter, so only a player who signed in with that platform may claim one.
        if (externalSource != sessionComponent.SessionData.thirdPartyAuthType.ToDisplayNameExternalSource())
            externalSource = DisplayNameExternalSource.NONE;

        NetworkServices.Instance.DisplayNameService!.SetDisplayName(
            DisplayNameSpace,
            sessionComponent.profileId,
            sessionComponent.writeKey,
            desiredBaseName,
            externalSource,
            (success, validation, name) =>
            {
                if (success)
                    AdoptName(name);
                if (this != null)
                    AfterNextSync(reply, new DisplayNameChangeReply(success, validation));
            }
        );
    }

    [NetworkRPC]
    public void NewDeviceTokenReceived(NotificationRecipient? recipient)
    {
        if (recipient is { DeviceToken.Length: > 0 and <= MaxDeviceTokenLength } && deviceTokenLimiter.TryTake())
            NotificationsServer.Instance.SubscribeToTopics(sessionComponent.profileId, recipient);
    }

    [NetworkRPC]
    public void DeviceTokenInvalidated(NotificationRecipient? recipient)
    {
        if (recipient is { DeviceToken.Length: > 0 and <= MaxDeviceTokenLength } && deviceTokenLimiter.TryTake())
            NotificationsServer.Instance.UnsubscribeFromTopics(sessionComponent.profileId, recipient);
    }

    protected override void OnStarted()
    {
        PublishActivity();
        PublishAvatar();
        leaderboards.SendOrderLevelUpdate(Order.None);
        timeStart = Clock.RealTime;
    }

    private void AdoptName(DisplayName? name)
    {
        displayName.Value = name;
        PuidLookupServer.Instance.ForgetDisplayName(Puid);
        leaderboards.SendOrderLevelUpdate(Order.None);

        // A rejoin builds its entity from the session's profile.
        if (SessionTable.Instance.TryGetSessionByRootProfileId(sessionComponent.profileId, out var session))
            session.RootProfile?.DisplayName = name;
    }
}
