namespace Tarvel.Infrastructure;

/// <summary>The client's Game Center sign-in. No platform that the game runs on offers it, so it always fails.</summary>
public sealed class GameCenterApple : MonoSingleton<GameCenterApple>
{
    public enum GameCenterAppleSignInStatus
    {
        NOT_STARTED,
        IN_PROGRESS,
        FAILED_TRY_NON_QUIET,
        FAILED,
        SUCCEEDED,
        FAILED_REJECTED_POP_UP,
    }

    public GameCenterAppleSignInStatus GetSignInStatus() => GameCenterAppleSignInStatus.FAILED;

    /// <summary>The player's identity as signed by the platform.</summary>
    public sealed record SignedIdentityResult(string publicKeyURL, byte[] signature, byte[] salt, ulong timestamp, string bundleID);
}
