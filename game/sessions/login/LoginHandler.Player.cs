using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <content>Building a player's entity, and logging the player out.</content>
public sealed partial class LoginHandler
{
    /// <summary>The presence message that reports a login of a player's device to the server where that player is logged in.</summary>
    private const string DeviceLoginMessage = "deviceLogin";

    /// <summary>A connection that has missed so many pings is given up if its device logs in again.</summary>
    private const int MaxMissedPings = 2;

    /// <summary>Returns null if a component failed to import its block. The components start in the next frame.</summary>
    private static NetworkEntity? CreateNetworkEntity(
        NetworkConnection connection,
        Session session,
        ProfileId parentAccountId,
        JsonGameProfile gameProfile
    ) =>
        NetworkServer.Instance.CreateNetworkEntityForPlayer(
            connection,
            entity =>
            {
                var sessionComponent = entity.Object.Add(
                    new SessionComponent
                    {
                        SessionData = session.sessionData,
                        profileId = gameProfile.ProfileId,
                        parentId = parentAccountId,
                        writeKey = gameProfile.WriteLockKey,
                    }
                );
                AutoWiring.Wire(entity.Object);
                entity.Object.Get<OnlineUserServer>()?.SetIdentity(gameProfile.DisplayName, gameProfile.Puid);
                Profile.ApplyProfile(sessionComponent.ProfileContaineRs, gameProfile.GetSaveBlockData);

                // Not before the import has succeeded: a container that was never filled would overwrite its stored block.
                SessionTable.Instance.RegisterSaveProfile(sessionComponent, gameProfile, () => sessionComponent.ProfileContaineRs);
                session.networkEntity = entity;
                session.enterPurgatoryTime = null;
                entity
                    .Object.Get<HostedEntityPresence>()
                    ?.AddMessageHandler(
                        DeviceLoginMessage,
                        maxVersion: 1,
                        (_, payload, onHandled) =>
                        {
                            if ((string?)payload["deviceId"] == session.sessionData.deviceId)
                                DisconnectIfLost(connection);
                            onHandled(true, null);
                        }
                    );
            }
        );

    /// <summary>
    /// Ends the connection that a device has lost, on whichever server it is, so that the client's next attempt succeeds. After a
    /// change of address, the time-out comes later than the last attempt.
    /// </summary>
    private static void EndLostConnection(ProfileId profileId, string deviceId) =>
        RemoteEntityPresence.SendMessage(
            profileId.group!,
            profileId.entryId!,
            DeviceLoginMessage,
            messageVersion: 1,
            new JObject { ["deviceId"] = deviceId },
            static (_, _) => { }
        );

    /// <summary>A connection that still answers is kept. Otherwise two copies of a data folder would throw each other out in turn.</summary>
    private static void DisconnectIfLost(NetworkConnection connection)
    {
        var maxSilentSeconds = MaxMissedPings * SharedNetworkConfig.Instance.pingTimeout / 1000.0;
        if (NetworkServer.Instance.GetSilentSeconds(connection) >= maxSilentSeconds)
            connection.Disconnect(DisconnectReason.TIMEOUT);
    }

    private static void HandleAuthBI(AuthResultData authResult, LoginMessage login, SessionComponent sessionComponent) =>
        BIMessage.SendUserMessage(
            "Login",
            sessionComponent,
            message =>
            {
                var data = sessionComponent.SessionData;
                var device = data.deviceDetails!;
                message
                    .Add("accountId", sessionComponent.parentId.entryId)
                    .Add("gameVersion", ServerSystemConfig.Instance.buildVersion)
                    .Add("thirdPartyAuthType", data.thirdPartyAuthType.ToString())
                    .Add("thirdPartyAuthId", data.thirdPartyAuthId)
                    .Add("deviceId", data.deviceId)
                    .Add("deviceModel", device.DeviceModel)
                    .Add("systemMemory", device.SystemMemorySize)
                    .Add("gpuMemory", device.GraphicsMemorySize)
                    .Add("gpu", device.GraphicsDeviceName)
                    .Add("cpu", device.ProcessorType)
                    .Add("newUser", authResult.NewUser)
                    .Add("newAccount", authResult.NewAccount)
                    .Add("newDevice", authResult.NewDevice)
                    .Add("newThirdParty", authResult.NewThirdParty)
                    .Add("sceneName", login.SceneName)
                    .Add("trackingEnabled", login.TrackingEnabled)
                    .Add("advertisingIdentifier", login.AdvertisingIdentifier?.ToLowerInvariant().Replace("-", ""));
            }
        );

    private void HandleClientDisconnected(NetworkConnection connection)
    {
        if (connection.networkEntity?.Object.Get<SessionComponent>() is { } sessionComponent)
            HandleLogout(sessionComponent, connection);
    }

    private void HandleLogout(SessionComponent sessionComponent, NetworkConnection connection)
    {
        BIMessage.SendUserMessage(
            "Logout",
            sessionComponent,
            message =>
                message.Add("deviceId", sessionComponent.SessionData.deviceId).Add("maxSendQueueSizeSeen", connection.MaxSendQueueSizeSeen)
        );

        sessionComponent.Object.Get<HostedEntityPresence>()?.SetProperty(PresenceKeys.LastLogoutTime, Clock.UtcNow.UtcDateTime);

        // The entity is destroyed when this returns, and a search would no longer find its containers.
        sessionComponent.UpdateProfileContainers();
        var entity = connection.networkEntity;
        sessionComponent.WhenCanEnd(() => EndSessionOf(entity, sessionComponent.profileId));
    }

    private void EndSessionOf(NetworkEntity? entity, ProfileId profileId)
    {
        // After a slow logout, the session may belong to the entity of a rejoin.
        var sessions = SessionTable.Instance;
        if (!sessions.TryGetSessionByRootProfileId(profileId, out var session) || !ReferenceEquals(session.networkEntity, entity))
            return;

        var endsAtOnce = disableDelayedSessionEnding || ServerShutdown.Instance.IsShuttingDown;
        sessions.EndSession(profileId, endsAtOnce ? EndSessionType.Immediate : EndSessionType.Delayed, suppressSave: false);
    }
}
