namespace Tarvel.Infrastructure;

/// <summary>The platform account with which a player signed in, besides the device.</summary>
public enum ThirdPartyAuthType
{
    NONE,
    GAME_CENTER_IOS,
    GAME_CENTER_OSX,
    GOOGLE_PLAY,
}

public static class ThirdPartyAuthTypeExt
{
    public static DisplayNameExternalSource ToDisplayNameExternalSource(this ThirdPartyAuthType type) =>
        type switch
        {
            ThirdPartyAuthType.GAME_CENTER_IOS or ThirdPartyAuthType.GAME_CENTER_OSX => DisplayNameExternalSource.GAME_CENTER,
            ThirdPartyAuthType.GOOGLE_PLAY => DisplayNameExternalSource.GOOGLE_PLAY_GAMES,
            _ => DisplayNameExternalSource.NONE,
        };
}
