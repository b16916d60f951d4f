using Semver;
using Tarvel.Infrastructure;
using static LoginResultCode;

/// <summary>
/// Logs players in and out: checks the login, locks and loads the profile, starts the session and builds the player's entity.
/// </summary>
/// <remarks>A client can tell from the result which check failed first, so the order of the checks is part of the protocol.</remarks>
public sealed partial class LoginHandler : NetworkLoginHandler
{
    private const string BrokerLost = "Login disallowed: this server has lost its message broker";

    private static readonly Logger logger = Logging.GetLogger(typeof(LoginHandler));

    /// <summary>For testing clients: any other value than <see cref="SUCCEEDED"/> refuses every login with that code.</summary>
    public LoginResultCode loginResultOverride = SUCCEEDED;

    /// <summary>If false, a session outlasts its connection for a while, and the same access key can rejoin it.</summary>
    public bool disableDelayedSessionEnding = true;

    /// <summary>
    /// Limits the new players of each address. Anyone can make accounts, and one with a full deck list takes 400 KB on the disk.
    /// </summary>
    public AddressLimiter newPlayerLimiter = new(burst: 100, refillSeconds: 60);

    private List<Type> playerBlocksToLockAndLoad = [];
    private int loginsInProgress;

    private static bool IsBrokerDown => NetworkServices.Instance.LocalRabbitMQCluster is { IsConnected: false };

    public override void HandleLogin(NetworkConnection connection, NetworkReader reader, Action<NetworkLoginResult> onResult) =>
        Run(RunLogin(new LoginAttempt(connection, reader, onResult)));

    protected override void OnStarted()
    {
        NetworkServer.Instance.OnClientDisconnected += HandleClientDisconnected;
        playerBlocksToLockAndLoad = [.. Profile.BlockTypes];
        Profile.RegisterParentProfileRelationship(nameof(ProfileType.User), nameof(ProfileType.Account));

        // A login that waits for the backend may be about to receive locks, which it has to give back.
        ServerShutdown.Instance.IsReadyToShutdown += () => loginsInProgress == 0;
    }

    private static LoginResult? HandleAuthResult(LoginAttempt attempt, AuthResultData auth)
    {
        switch (auth.Result)
        {
            case AuthResult.SUCCEEDED:
                logger.Log($"Auth success code: {auth.Result}");
                logger.Log($"Auth account ID: {auth.AccountId} Root profile ID: {auth.RootProfileId}");
                logger.Log($"Third Party Auth ID: {auth.ThirdPartyAuthId}");
                return null;
            case AuthResult.FAILED_NO_PROFILE_FOUND:
                return Refuse(attempt, FAILED_PROFILE_ORPHANED, "The account has no profile").ToLoginResult();
            case AuthResult.FAILED_MULTIPLE_PROFILES:
                return Conflict(FAILED_MULTIPLE_PROFILES);
            case AuthResult.FAILED_INSUFFICIENT_PROFILES_SPECIFIED:
                return Conflict(FAILED_INSUFFICIENT_INFORMATION_SUPPLIED);
            default:
                return Refuse(attempt, FAILED_AUTH, "Auth failure").ToLoginResult();
        }

        LoginResult Conflict(LoginResultCode code) =>
            new(
                Refuse(attempt, code, "The player must choose between profiles"),
                GameProfileMarshaler.marshalAndRemoveNonConflicts(auth.GameProfilesToMerge)
            );
    }

    private static LoginResultCode? HandleProfileLoadResult(
        LoginAttempt attempt,
        ProfileId profileId,
        ProfileLoadError? profileLoadResult
    ) =>
        profileLoadResult switch
        {
            ProfileLoadError.None => null,
            ProfileLoadError.FailedToAcquireLock => Refuse(
                attempt,
                FAILED_PROFILE_ALREADY_LOCKED,
                $"Failed to load profile {profileId}. Player already logged in elsewhere"
            ),
            _ => Refuse(attempt, FAILED_PROFILE_LOAD, $"Failed to load profile {profileId} profile. Error code: {profileLoadResult}"),
        };

    /// <summary>An older build must not load what a newer one wrote: it would drop whatever it does not understand.</summary>
    private static bool IsFromNewerBuild(JsonGameProfile profile)
    {
        if (profile.SaveBlocks.Any(block => block.IsFromNewerBuild))
            return true;
        return ServerSystemConfig.Instance.buildVersionChecker is { } serverVersion
            && SemVersion.TryParse(profile.LatestLoadedBuildVersion, SemVersionStyles.Strict, out var storedVersion)
            && storedVersion.ComparePrecedenceTo(serverVersion) > 0;
    }

    private static SessionData CreateSessionData(LoginAttempt attempt, LoginMessage message, AuthResultData auth) =>
        new()
        {
            loginUnixTimeMS = DateTimeExt.UnixTimeMS(),
            deviceId = message.DeviceId,
            deviceDetails = attempt.DeviceDetails,
            ipAddress = attempt.IpAddress,
            latitude = attempt.KeyData?.Latitude ?? 0,
            longitude = attempt.KeyData?.Longitude ?? 0,
            geoIpIsoCountryCode = attempt.KeyData?.GeoIpIsoCountryCode,
            thirdPartyAuthType = auth.ThirdPartyAuthId is null ? ThirdPartyAuthType.NONE : attempt.ThirdPartyAuthData.Type,
            thirdPartyAuthId = auth.ThirdPartyAuthId,
        };

    /// <summary>Runs the steps of a login so that any exception releases what they took and answers the client.</summary>
    private IEnumerator<Wait?> RunLogin(LoginAttempt attempt)
    {
        loginsInProgress++;
        using var steps = Login(attempt);
        while (TryStep())
            yield return steps.Current;
        loginsInProgress--;

        bool TryStep()
        {
            try
            {
                return steps.MoveNext();
            }
            catch (Exception exception)
            {
                // A stranger can cause this, by using one access key for two devices.
                if (attempt.Connection.TryTakeLogLine())
                    logger.LogException(exception);
                if (!attempt.IsAnswered)
                {
                    logger.Raise(() => Abandon(attempt));
                    attempt.Answer(Refuse(attempt, FAILED_UNKNOWN_ERROR, "The login has ended with an exception"));
                }
                return false;
            }
        }
    }

    private IEnumerator<Wait?> Login(LoginAttempt attempt)
    {
        if (loginResultOverride != SUCCEEDED)
        {
            attempt.Answer(Refuse(attempt, loginResultOverride, $"{nameof(loginResultOverride)} is set"));
            yield break;
        }

        if (TryReadMessage(attempt) is not { } message)
        {
            attempt.Answer(FAILED_UNKNOWN_ERROR);
            yield break;
        }

        attempt.Message = message;

        // Recorded before any check. A client uses a new key for each attempt, and a refused login may be captured too.
        attempt.IsRepeated = !ServerSystemConfig.Instance.behindLoadBalancer && !UsedLoginTable.TryUse(message.AccessKey);
        var earlyResult =
            CheckClient(attempt, message) ?? TryRejoin(attempt, message) ?? CheckAccess(attempt, message) ?? ReadSignIn(attempt, message);
        if (earlyResult is { } code)
        {
            attempt.Answer(code);
            yield break;
        }

        var authentication = new WaitForAuthentication(
            message.DeviceId,
            message.DeviceKey,
            attempt.ThirdPartyAuthData,
            attempt.IpAddress,
            message.ConflictChoices
        );
        yield return authentication;
        var auth = authentication.AuthResultData!;
        if (HandleAuthResult(attempt, auth) is { } authFailure)
        {
            attempt.Answer(authFailure);
            yield break;
        }

        var profileId = ProfileId.ForUser(auth.RootProfileId);
        var sessionData = CreateSessionData(attempt, message, auth);
        if (SessionTable.Instance.TryResumeUnsavedSession(profileId, message.AccessKey, sessionData, out var resumedSession))
        {
            if (CreatePlayer(attempt, message, auth, resumedSession, resumedSession.RootProfile!) is { } resumeResult)
                attempt.Answer(resumeResult);
            yield break;
        }

        var load = new WaitForProfileLoad(profileId, playerBlocksToLockAndLoad);
        yield return load;
        if (load.LoadResult is ProfileLoadError.FailedToAcquireLock)
            EndLostConnection(profileId, message.DeviceId);
        if (HandleProfileLoadResult(attempt, profileId, load.LoadResult) is { } loadFailure)
        {
            attempt.Answer(loadFailure);
            yield break;
        }

        attempt.Profile = load.LoadedProfile!;
        var isNewPlayer = attempt.Profile.SaveBlocks.All(static block => block.BlockData is null);
        if (isNewPlayer && !newPlayerLimiter.TryTake(attempt.Connection))
        {
            Abandon(attempt);
            attempt.Answer(Refuse(attempt, FAILED_NETWORK_SERVICES_DOWN, "Login disallowed: too many new players come from this address"));
            yield break;
        }

        if (StartPlaying(attempt, message, auth, attempt.Profile) is { } result)
            attempt.Answer(result);
    }

    /// <summary>Starts the session and builds the entity. Returns null if the client has gone meanwhile.</summary>
    private static LoginResultCode? StartPlaying(LoginAttempt attempt, LoginMessage message, AuthResultData auth, JsonGameProfile profile)
    {
        if (IsFromNewerBuild(profile))
        {
            Abandon(attempt);
            return Refuse(attempt, FAILED_NEWER_BUILD_VERSION, "Login disallowed: the profile was written by a newer build");
        }
        if (ServerSystemConfig.Instance.buildVersion is { } buildVersion)
            profile.LatestLoadedBuildVersion = buildVersion;

        var session = SessionTable.Instance.StartSession(
            message.AccessKey,
            profile.ProfileId,
            profile.WriteLockKey,
            CreateSessionData(attempt, message, auth)
        );
        return CreatePlayer(attempt, message, auth, session, profile);
    }

    /// <summary>Builds the entity of a session that has just started. Returns null if the client has gone meanwhile.</summary>
    private static LoginResultCode? CreatePlayer(
        LoginAttempt attempt,
        LoginMessage message,
        AuthResultData auth,
        Session session,
        JsonGameProfile profile
    )
    {
        session.accountId = ProfileId.ForAccount(auth.AccountId);
        attempt.Session = session;

        var entity = CreateNetworkEntity(attempt.Connection, session, session.accountId, profile);
        if (entity == null)
        {
            var hadSession = SessionTable.Instance.SessionExists(profile.ProfileId);
            logger.LogError($"Game login failed! Encountered problems whilst applying player state. (Had session: {hadSession})");
            Abandon(attempt);
            return Refuse(attempt, FAILED_PROFILE_LOAD, "The player's state could not be applied");
        }
        if (!attempt.Connection.IsConnected)
        {
            if (attempt.Connection.TryTakeLogLine())
                logger.LogError("Game login failed! Timed out during login process.");
            Abandon(attempt);
            return null;
        }

        HandleAuthBI(auth, message, entity.Object.Get<SessionComponent>()!);
        return SUCCEEDED;
    }

    /// <summary>Returns null if the access key names no session that can be rejoined.</summary>
    private static LoginResultCode? TryRejoin(LoginAttempt attempt, LoginMessage message)
    {
        if (!SessionTable.Instance.TryRejoinSession(message.AccessKey, out var session))
            return null;

        // The record of a remote match goes to the entity that left it. A new entity would be saved without it, and avoid a loss.
        if (IsBrokerDown)
            return Refuse(attempt, FAILED_SESSION_REJOIN, BrokerLost);
        if (ActiveMatchTableProvider.Instance.IsInRemoteMatch(session.rootProfileId))
            return Refuse(attempt, FAILED_SESSION_REJOIN, "The session is in a match on another server, and cannot be rejoined");

        attempt.Session = session;
        if (CreateNetworkEntity(attempt.Connection, session, session.accountId, session.RootProfile!) != null)
            return SUCCEEDED;

        logger.LogError($"Game rejoin failed! Encountered problems whilst applying player state. ProfileId: {session.rootProfileId}");
        Abandon(attempt);
        return Refuse(attempt, FAILED_SESSION_REJOIN, "The player's state could not be applied");
    }

    /// <summary>Ends the session of a failed login and releases its locks. Only containers that have all imported are ever saved.</summary>
    private static void Abandon(LoginAttempt attempt)
    {
        var session = attempt.Session;
        var sessionOwnsProfile = session is { RootProfile: not null } or { IsEnding: true };
        if (session is { IsEnding: false })
            SessionTable.Instance.EndSession(session.rootProfileId, EndSessionType.Immediate, suppressSave: false);
        if (!sessionOwnsProfile && attempt.Profile is { } profile)
            UnlockProfile(profile);
    }

    /// <summary>Releases the block locks and the profile lock without saving.</summary>
    private static void UnlockProfile(JsonGameProfile gameProfile)
    {
        var id = gameProfile.ProfileId;
        var request = new SaveAndUnlockProfileRequest(id);
        foreach (var block in gameProfile.SaveBlocks)
        {
            logger.Log($"Unlocking block {id}.{block.BlockId}");
            request.Add(block.BlockId, SaveAndUnlockBlockRequest.UnlockOnly(block.BlockId, block.WriteKey));
        }
        var services = NetworkServices.Instance;
        services.ProfileService!.SaveAndUnlockProfiles([request], null);
        services.LockService!.ReleaseLock(id.group, id.entryId, gameProfile.WriteLockKey, null);
    }
}
