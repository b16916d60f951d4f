namespace Tarvel;

/// <summary>A games sign-in whose outcome is set by code. See <see cref="ScriptedPlatform"/>.</summary>
public sealed class ScriptedPlayGames : IPlayGamesPlugin
{
    private Action? pending;

    public bool IsSignedIn { get; private set; }

    public string? ServerAuthCode { get; private set; }

    public string? UserDisplayName { get; set; } = "Platform Player";

    /// <summary>A sign-in or a request for another code waits for <see cref="Answer"/>.</summary>
    public bool IsAsking => pending is not null;

    public void Initialise(PlayGamesConfiguration configuration) { }

    public void SignIn(Action<bool, string?> onComplete) => pending += () => onComplete(IsSignedIn, IsSignedIn ? null : "Cancelled");

    public void GetAnotherServerAuthCode(Action<string?> onCode) => pending += () => onCode(ServerAuthCode);

    /// <param name="serverAuthCode">The code to issue, or null if the player cancels.</param>
    public void Answer(string? serverAuthCode)
    {
        IsSignedIn = serverAuthCode is not null;
        ServerAuthCode = serverAuthCode;
        var callback = pending;
        pending = null;
        callback?.Invoke();
    }
}
