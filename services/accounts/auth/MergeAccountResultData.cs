namespace Tarvel.Infrastructure;

public enum MergeAccountResult
{
    FAILED,
    SUCCEEDED,
    FAILED_INSUFFICIENT_PROFILES_SPECIFIED,
    FAILED_COULD_NOT_ACQUIRE_LOCK,
}

/// <param name="GameProfilesForAllAccounts">The profiles to choose between when the player's choices were not enough. Otherwise empty.</param>
public sealed record MergeAccountResultData(
    MergeAccountResult Result,
    string? AccountId,
    IReadOnlyList<GameProfile> GameProfilesForAllAccounts
);
