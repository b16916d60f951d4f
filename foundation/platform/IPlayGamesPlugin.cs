namespace Tarvel;

/// <param name="WebClientId">The server for which an auth code is requested.</param>
public sealed record PlayGamesConfiguration(string OAuthScope, string? WebClientId, bool ForceRefresh, bool DebugLogging);

/// <summary>The platform's games sign-in. Its callbacks run on the main thread.</summary>
public interface IPlayGamesPlugin
{
    bool IsSignedIn { get; }

    /// <summary>The code of the last sign-in, or null.</summary>
    string? ServerAuthCode { get; }

    string? UserDisplayName { get; }

    void Initialise(PlayGamesConfiguration configuration);

    /// <summary>Calls back with whether the player signed in, and the reason if not.</summary>
    void SignIn(Action<bool, string?> onComplete);

    /// <summary>Authenticates again, because each code can be used only once.</summary>
    void GetAnotherServerAuthCode(Action<string?> onCode);
}
