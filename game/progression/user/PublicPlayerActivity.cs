/// <summary>What other players see a player doing.</summary>
public enum PublicPlayerActivity
{
    Unknown,
    JoiningMatch,
    InPrivateMatch,
    InAiMatch,
    InCasualMatch,
    InRankedMatch,
    WaitingForPrivateMatch,
    QueueingForCasualMatch,
    QueueingForRankedMatch,
    Frontend,
    FrontendDeckBuilder,
    FrontendStore,
}

public static class PublicPlayerActivityExt
{
    public static bool IsInMatch(this PublicPlayerActivity activity) =>
        activity is >= PublicPlayerActivity.InPrivateMatch and <= PublicPlayerActivity.InRankedMatch;

    /// <summary>Whether a client may report it. The server finds out the others by itself.</summary>
    public static bool IsClientControlled(this PublicPlayerActivity activity) =>
        activity is >= PublicPlayerActivity.Frontend and <= PublicPlayerActivity.FrontendStore;

    public static bool CanBeChallenged(this PublicPlayerActivity activity) => activity != PublicPlayerActivity.Unknown;
}
