namespace Tarvel.Infrastructure;

/// <content>Finding another player's profile id, name and PUID from one of them.</content>
public sealed partial class FriendListServer
{
    private const int MinBaseNameLength = 3;

    private static DisplayNameService Names => NetworkServices.Instance.DisplayNameService!;

    private static AccountManagementService Accounts => NetworkServices.Instance.AccountManagementService!;

    /// <summary>Calls back with success, the profile id and the PUID. It does not call back once the owner has logged out.</summary>
    public void LookupOtherPlayerByDisplayName(DisplayName displayName, Action<bool, ProfileId?, string?>? onComplete)
    {
        if (displayName.BaseName is not { Length: >= MinBaseNameLength })
            Fail();
        else
            Names.LookupProfileId(ProfileType, displayName, HandleEntryId);

        void HandleEntryId(bool success, string? entryId)
        {
            if (this == null)
                return;
            if (success && entryId is not null)
            {
                Accounts.LookupPuidFromUserId(entryId, (success, puid) => HandlePuid(entryId, success, puid));
                return;
            }

            if (success)
                logger.Log($"FriendListServer: No profile found for displayname {displayName}");
            else
                logger.LogError($"FriendListServer: Failed to look up profile ID from display name: {displayName}");
            Fail();
        }

        void HandlePuid(string entryId, bool success, string? puid)
        {
            if (this == null)
                return;
            if (success && puid is not null)
            {
                onComplete?.Invoke(true, new ProfileId(ProfileType, entryId), puid);
                return;
            }

            if (success)
                logger.Log($"FriendListServer: No PUID found for displayname {displayName}");
            else
                logger.LogError($"FriendListServer: Failed to look up PUID from displayname: {displayName}");
            Fail();
        }

        void Fail() => onComplete?.Invoke(false, null, null);
    }

    /// <summary>Calls back with null if the player has no name. A PUID that cannot be found is looked up again at the next login.</summary>
    private static void ResolveProfileId(ProfileId profileId, Action<OtherPlayer?> onResolved) =>
        Names.LookupDisplayName(
            profileId,
            (success, answer) =>
            {
                if (!success || answer?.DisplayName is not { } name)
                {
                    onResolved(null);
                    return;
                }
                Accounts.LookupPuidFromUserId(
                    profileId.entryId!,
                    (_, puid) => onResolved(new OtherPlayer(profileId, name, PuidUtils.NormalisePuid(puid)))
                );
            }
        );

    private void ResolveDisplayName(DisplayName displayName, Action<OtherPlayer?> onResolved) =>
        LookupOtherPlayerByDisplayName(
            displayName,
            (_, profileId, puid) =>
                onResolved(profileId is null ? null : new OtherPlayer(profileId.Value, displayName, PuidUtils.NormalisePuid(puid)))
        );

    private sealed record OtherPlayer(ProfileId ProfileId, DisplayName DisplayName, string? Puid);
}
