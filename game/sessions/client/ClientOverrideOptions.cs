/// <summary>Switches that a developer turns on in a local build. All are off in what is committed.</summary>
public static class ClientOverrideOptions
{
    /// <summary>Counts the player as having a valid deck.</summary>
    public static bool ShowTestDecks => false;

    public static bool DisableOnboarding => false;

    /// <summary>Logs in with the device alone, without asking the platform to sign the player in.</summary>
    public static bool DisableThirdPartyLogin => false;
}
