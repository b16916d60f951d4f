namespace Tarvel.Infrastructure;

public enum GameProfileLookupResult
{
    FAILED,
    SUCCEEDED,
}

/// <summary>The game profiles of two accounts that are about to be merged.</summary>
/// <param name="CanBeAutoMerged">The accounts can be merged without asking the player.</param>
public sealed record GameProfileLookupResultData(
    GameProfileLookupResult GameProfileLookupResult,
    bool CanBeAutoMerged,
    IReadOnlyList<GameProfile> GameProfiles
);
