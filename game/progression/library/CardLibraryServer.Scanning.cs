using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <content>Claiming the tag of a printed card that the client says it has seen.</content>
public sealed partial class CardLibraryServer
{
    /// <summary>The claims that a client may send at once. After that, one for each <see cref="ClaimRefillSeconds"/>.</summary>
    public const int MaxClaimsAtOnce = 20;

    private const double ClaimRefillSeconds = 0.5;

    private readonly RateLimiter claimLimiter = new(MaxClaimsAtOnce, ClaimRefillSeconds);

    /// <summary>The registry limits guessed tags, and decides between players who send the same one.</summary>
    [NetworkRPC]
    public void ClaimTag(ulong vexilTagId, Action<CardScan> onResult)
    {
        if (!claimLimiter.TryTake())
        {
            onResult(new CardScan { Result = TagClaimResult.TooManyAttempts });
            return;
        }
        if (NetworkServices.Instance.TagRegistryService is not { } registry)
        {
            onResult(new CardScan { Result = TagClaimResult.Failed });
            return;
        }

        var player = TagHolder.Of(sessionComponent);
        WhenPhysicalSyncFinished(() => registry.ClaimTag(player, vexilTagId, claim => HandleClaim(player, claim, onResult)));
    }

    /// <summary>Tells the owner of a card that it was the first which a player has ever scanned.</summary>
    private static void SendReferral(TagHolder owner, TagHolder referred) =>
        NetworkServices.Instance.AccountManagementService?.SendEvent(
            owner.UserId,
            TributeServer.ReferralEventType,
            new JObject { ["referredAccountId"] = referred.AccountId },
            isSent =>
            {
                if (!isSent)
                    Logging.GetLogger(typeof(CardLibraryServer)).LogWarning($"The referral of user {owner.UserId} could not be stored");
            }
        );

    /// <summary>An owner who is offline or on another server loses the copy at their next login or after their next match.</summary>
    private static void TakeCopyFrom(TagHolder owner, TagRecord record)
    {
        if (
            SessionTable.Instance.TryGetSessionByRootProfileId(ProfileId.ForUser(owner.UserId), out var session)
            && session.networkEntity != null
        )
            session.networkEntity.Object.Get<CardLibraryServer>()?.RemovePhysicalCopy(record.cardId, record.Tag);
    }

    private void HandleClaim(TagHolder player, TagClaim claim, Action<CardScan> onResult)
    {
        // Update the former owner first. The registry reports the change only once, even if this player has logged out
        // meanwhile.
        var referrer = claim.IsFirstScan && claim.FormerOwner?.AccountId != player.AccountId ? claim.FormerOwner : null;
        if (referrer is not null)
            SendReferral(referrer, player);
        if (claim is { Record.IsTribute: false, FormerOwner: { } formerOwner } && CardsAsset.FindCard(claim.Record.cardId) is not null)
            TakeCopyFrom(formerOwner, claim.Record);
        if (this == null)
            return;

        if (referrer is not null)
            tribute.SetReferredBy(referrer.AccountId);
        var scan = new CardScan { Result = claim.Result, HadOtherOwner = claim.FormerOwner is not null };
        if (claim.Record is { IsTribute: true } tributeCard)
        {
            scan.Sku = tributeCard.sku!;
            scan.ScanCount = tributeCard.scanCount;
            tribute.CountScan(claim.Result, tributeCard);
        }
        else if (claim.Record is { } card)
        {
            var copy = HoldPhysicalCopy(card);
            scan.Result = copy is null ? TagClaimResult.UnknownTag : claim.Result;
            scan.CardId = card.cardId;
            scan.Xp = copy?.XP ?? 0;
        }
        AfterNextSync(onResult, scan);
    }
}
