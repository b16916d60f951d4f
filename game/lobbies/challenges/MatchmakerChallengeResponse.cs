/// <summary>The outcome of delivering a challenge. Servers exchange its numbers.</summary>
public enum MatchmakerChallengeResponse
{
    InvalidStateToMakeChallenge,
    OnlineChallengeReceived,
    InActiveMatch,
    OfflineNotificationFailed,
    OfflineNotificationSent,
    IncompatibleClientsLower,
    IncompatibleClientsHigher,
}
