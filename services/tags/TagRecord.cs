namespace Tarvel.Infrastructure;

/// <summary>What the registry knows about one printed card.</summary>
public sealed class TagRecord
{
    /// <summary>The 48 bits printed on the card. Whoever knows them can claim the card, so never log them.</summary>
    public long vexilTagId;

    /// <summary>The card definition of an ordinary card, or 0 for a tribute card.</summary>
    public int cardId;

    /// <summary>The product code of a tribute card, or null for an ordinary card.</summary>
    public string? sku;

    public TagClaimMode claimMode = TagClaimMode.SINGLE;

    /// <summary>The <see cref="TagHolder.UserId"/> of the owner, or null while nobody has claimed the card.</summary>
    public string? ownerUserId;

    public string? ownerAccountId;

    public int xp;

    /// <summary>The number of different players who have scanned the card, its owner included.</summary>
    public int scanCount;

    [Newtonsoft.Json.JsonIgnore]
    public ulong Tag => (ulong)vexilTagId;

    [Newtonsoft.Json.JsonIgnore]
    public bool IsTribute => sku is not null;
}
