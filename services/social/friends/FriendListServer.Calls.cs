namespace Tarvel.Infrastructure;

/// <content>What the owner's client may ask for. It names other players by PUID.</content>
public sealed partial class FriendListServer
{
    /// <summary>Each call can cost requests to the backend, whose link all players share. Calls beyond the limit fail.</summary>
    private readonly RateLimiter callLimiter = new(burst: 500, refillSeconds: 0.2);

    /// <summary>Replies with null if the lookup fails, or nobody with a name has the PUID.</summary>
    [NetworkRPC]
    public void LookupDisplayNameByPuid(string puid, Action<DisplayName?> result)
    {
        if (callLimiter.TryTake())
            PuidLookupServer.Instance.LookupDisplayNameByPuid(ProfileType, puid, (_, name) => result(name));
        else
            result(null);
    }

    [NetworkRPC]
    public void AddFriendByPuid(string puid, bool markAsNewItem, Action<bool> addResult) =>
        ResolvePuid(puid, player => ReplyAfterSync(addResult, TryAddFriend(player, markAsNewItem)));

    [NetworkRPC]
    public void AddBlockedPlayerByPuid(string puid, Action<bool> addResult) =>
        ResolvePuid(puid, player => ReplyAfterSync(addResult, TryBlock(player)));

    [NetworkRPC]
    public void RemoveFriendByPuid(string puid) => RemoveByPuid(puid, RemoveFriend);

    [NetworkRPC]
    public void RemoveBlockedPlayerByPuid(string puid) => RemoveByPuid(puid, RemoveBlockedPlayer);

    private void ReplyAfterSync(Action<bool> reply, bool result)
    {
        if (IsLive)
            AfterNextSync(reply, result);
        else
            reply(result);
    }

    private void RemoveByPuid(string puid, Action<ProfileId> remove) =>
        LookUpProfileId(
            puid,
            profileId =>
            {
                if (profileId is not null && IsLive)
                    remove(profileId.Value);
            }
        );

    private void ResolvePuid(string puid, Action<OtherPlayer?> onResolved) =>
        LookUpProfileId(
            puid,
            profileId =>
            {
                if (profileId is null)
                {
                    onResolved(null);
                    return;
                }
                PuidLookupServer.Instance.LookupDisplayNameByPuid(
                    ProfileType,
                    puid,
                    (_, name) => onResolved(name is null ? null : new OtherPlayer(profileId.Value, name, PuidUtils.NormalisePuid(puid)))
                );
            }
        );

    private void LookUpProfileId(string puid, Action<ProfileId?> onComplete)
    {
        if (callLimiter.TryTake())
            PuidLookupServer.Instance.LookupUserIdByPuid(puid, (_, profileId) => onComplete(profileId));
        else
            onComplete(null);
    }
}
