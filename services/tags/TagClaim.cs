namespace Tarvel.Infrastructure;

/// <summary>The registry's answer to a scan.</summary>
/// <param name="Record">The card after the scan. Null if the scan was refused.</param>
/// <param name="FormerOwner">The other player who owned the card before this scan, or null.</param>
/// <param name="IsFirstScan">Whether neither the player nor their account had ever scanned a card before.</param>
public sealed record TagClaim(TagClaimResult Result, TagRecord? Record = null, TagHolder? FormerOwner = null, bool IsFirstScan = false);

public enum TagClaimResult
{
    /// <summary>The registry could not be reached or read.</summary>
    Failed,

    /// <summary>The card has become the player's.</summary>
    Claimed,
    AlreadyOwned,

    /// <summary>Another player's tribute card, which this player scans for the first time.</summary>
    NewlyScanned,
    AlreadyScanned,

    /// <summary>The tag was never issued.</summary>
    UnknownTag,

    /// <summary>The player has to wait: a minute after too many unknown tags, a moment after too many claims.</summary>
    TooManyAttempts,
}
