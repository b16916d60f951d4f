using Tarvel.Infrastructure;

/// <content>What friends see the player doing.</content>
public sealed partial class OnlineUserServer
{
    [AutoWired]
    private readonly IUserMatch? activeMatchPlayerServer = null;

    [AutoWired]
    private readonly IUserLobbies? lobbyManager = null;

    private PublicPlayerActivity _lastClientPublicPlayerActivity = PublicPlayerActivity.Frontend;
    private PublicPlayerActivity? publishedActivity;

    public bool IsInActiveMatch => activeMatchPlayerServer is { IsInActiveMatch: true };

    public PublicPlayerActivity PublicPlayerActivity
    {
        get
        {
            if (activeMatchPlayerServer is { IsInActiveMatch: true } match)
                return GetMatchActivity(match);
            if (activeMatchPlayerServer is { IsJoiningMatch: true })
                return PublicPlayerActivity.JoiningMatch;
            var lobbyActivity = lobbyManager?.GetPublicPlayerActivity() ?? PublicPlayerActivity.Unknown;
            return lobbyActivity == PublicPlayerActivity.Unknown ? _lastClientPublicPlayerActivity : lobbyActivity;
        }
    }

    [NetworkRPC]
    public void SetClientPublicPlayerActivity(PublicPlayerActivity activity)
    {
        if (activity.IsClientControlled())
            _lastClientPublicPlayerActivity = activity;
    }

    protected override void OnUpdate() => PublishActivity();

    private void PublishActivity()
    {
        var activity = PublicPlayerActivity;
        if (activity == publishedActivity)
            return;
        publishedActivity = activity;
        presence.SetProperty(PresenceKeys.PublicPlayerActivity, activity);
    }

    private PublicPlayerActivity GetMatchActivity(IUserMatch match)
    {
        switch (match.MatchmakingType)
        {
            case MatchmakingType.None:
                return match.IsAiLobby ? PublicPlayerActivity.InAiMatch : PublicPlayerActivity.InPrivateMatch;
            case MatchmakingType.Casual:
                return PublicPlayerActivity.InCasualMatch;
            case MatchmakingType.Ranked:
                return PublicPlayerActivity.InRankedMatch;
        }

        // This runs in every frame, so it logs only when the state begins.
        if (publishedActivity != PublicPlayerActivity.Unknown)
        {
            var lobbyType = match.IsAiLobby ? "AI" : "not AI";
            Logger.LogError(
                $"OnlineUserServer: User {sessionComponent.profileId.entryId} in unknown state: lobby type: {lobbyType} and matchmaking: {match.MatchmakingType}"
            );
        }
        return PublicPlayerActivity.Unknown;
    }
}
