using Tarvel.Infrastructure;

/// <summary>The player component that rewards tribute cards.</summary>
public interface ILibraryTribute
{
    /// <summary>Called once after the login, with the lists of <see cref="PlayerTags"/>. Not called if they could not be read.</summary>
    void Recalculate(IReadOnlyList<TagRecord> claimedTags, IReadOnlyList<TagRecord> scannedTags);

    /// <summary>Called for every accepted scan of a tribute card, repeated ones included.</summary>
    void CountScan(TagClaimResult result, TagRecord card);

    /// <summary>Called if the first card that the player ever scanned belonged to another account.</summary>
    void SetReferredBy(string accountId);
}
