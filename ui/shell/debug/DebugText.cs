/// <summary>Texts for the store, and for linking a device to a Game Center or Google Play account.</summary>
public static class DebugText
{
    public const string LoginConflictTitle = "Link Device?";

    public const string LoginConflictBody_GAME_CENTER =
        "Would you like to link your existing Game Center Duskmire progress to this device?\n<i> Warning:  You will lose all progress previously made on this device.</i>";

    public const string LoginConflictBody_GOOGLE_PLAY =
        "Would you like to link your existing Google Play Duskmire progress to this device?\n<i> Warning:  You will lose all progress previously made on this device.</i>";

    public const string LoginConflict_LINK_DEVICE_TO_EXISTING_THIRD_PARTY = "Link Device";
    public const string LoginConflict_CONTINUE_WITH_DEVICE_RECORD = "Continue as Before";
    public const string OK = "OK";
    public const string PleaseTryAgainLater = "Please try again later";
    public const string ProductNotAvailable = "Sorry, this product is unavailable";
}
