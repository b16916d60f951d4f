using Tarvel.Infrastructure;

/// <content>Building a player's entity, and logging the player out.</content>
public sealed partial class LoginHandler
{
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
            }
        );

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
