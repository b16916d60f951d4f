using System.Diagnostics.CodeAnalysis;
using Tarvel.Infrastructure;

/// <summary>Signs the player in to the platform's games service, and provides the proof that the login sends to the server.</summary>
public sealed class ThirdPartyAuthProvider : MonoSingleton<ThirdPartyAuthProvider>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ThirdPartyAuthProvider));

    private GooglePlaySignInStatus googlePlaySignInStatus;
    private string? googlePlayServerAuthCode;

    public enum GooglePlaySignInStatus
    {
        NOT_STARTED,
        IN_PROGRESS,
        FAILED,
        SUCCEEDED,
    }

    public enum ThirdPartyAuthStatus
    {
        FAILED_REJECTED_BY_USER,
        FAILED_ACCEPTED_BY_USER,
        FAILED_TRANSIENT,
        FAILED_TRY_NON_QUIET,
        SUCCEEDED,
    }

    private static string? WebClientId => SharedSystemConfig.Instance.googlePlayServerClientId;

    public GooglePlaySignInStatus GetGooglePlaySignInStatus() => googlePlaySignInStatus;

    /// <summary>
    /// Starts a sign-in, and returns null until it has ended: ask again in later frames. Each result needs a new sign-in.
    /// </summary>
    public ThirdPartyAuthResult? LoadThirdPartyAuthData(bool requestQuietLogin)
    {
        if (ClientOverrideOptions.DisableThirdPartyLogin || DevicePlatform.Current.PlayGames is not { } playGames)
            return new ThirdPartyAuthResult(ThirdPartyAuthStatus.FAILED_TRANSIENT, new ThirdPartyAuthData());

        if (googlePlaySignInStatus == GooglePlaySignInStatus.NOT_STARTED)
            StartSignIn(playGames);
        if (googlePlaySignInStatus == GooglePlaySignInStatus.IN_PROGRESS)
            return null;

        var hasSucceeded = googlePlaySignInStatus == GooglePlaySignInStatus.SUCCEEDED;
        googlePlaySignInStatus = GooglePlaySignInStatus.NOT_STARTED;
        logger.Log(hasSucceeded ? "GooglePlay: Returning Login succeeded" : "GooglePlay: Returning Failed login");
        return hasSucceeded
            ? new ThirdPartyAuthResult(ThirdPartyAuthStatus.SUCCEEDED, new GooglePlayAuthData(googlePlayServerAuthCode, WebClientId))
            : new ThirdPartyAuthResult(ThirdPartyAuthStatus.FAILED_TRANSIENT, new GooglePlayAuthData());
    }

    /// <summary>Returns the player's name on the platform while they are signed in to it.</summary>
    public bool TryGetDisplayName([NotNullWhen(true)] out string? displayName, out ThirdPartyAuthType thirdPartyAuthType)
    {
        displayName = DevicePlatform.Current.PlayGames is { IsSignedIn: true } playGames ? playGames.UserDisplayName : null;
        thirdPartyAuthType = displayName is null ? ThirdPartyAuthType.NONE : ThirdPartyAuthType.GOOGLE_PLAY;
        return displayName is not null;
    }

    /// <summary>A routine that always reports failure: no platform offers its friend list to the game.</summary>
    public IEnumerator<Wait?> LoadFriendsIfAvailable(Action<bool, ThirdPartyAuthType, List<string>?> onComplete)
    {
        onComplete(false, ThirdPartyAuthType.NONE, null);
        yield break;
    }

    private void StartSignIn(IPlayGamesPlugin playGames)
    {
        logger.Log("GooglePlay: Login started");
        googlePlaySignInStatus = GooglePlaySignInStatus.IN_PROGRESS;
        playGames.Initialise(new PlayGamesConfiguration("profile", WebClientId, ForceRefresh: false, World.Application.IsDevelopmentBuild));
        if (playGames.IsSignedIn)
        {
            playGames.GetAnotherServerAuthCode(code =>
                FinishSignIn(code, "GooglePlay: Existing re-login succeeded", "GooglePlay: Failed to get auth code on re-auth")
            );
            return;
        }

        playGames.SignIn(
            (success, error) =>
                FinishSignIn(
                    success ? playGames.ServerAuthCode : null,
                    "GooglePlay: Login succeeded",
                    success ? "GooglePlay: Failed to get auth code" : $"GooglePlay: Sign in failed with: {error}"
                )
        );
    }

    private void FinishSignIn(string? serverAuthCode, string successText, string failureText)
    {
        var hasCode = !string.IsNullOrEmpty(serverAuthCode);
        googlePlayServerAuthCode = serverAuthCode;
        googlePlaySignInStatus = hasCode ? GooglePlaySignInStatus.SUCCEEDED : GooglePlaySignInStatus.FAILED;
        logger.Log(hasCode ? successText : failureText);
    }

    public sealed record ThirdPartyAuthResult(ThirdPartyAuthStatus Status, ThirdPartyAuthData Data);
}
