/// <summary>What players read about friends who started the game alone. Nobody else is on the server in their process.</summary>
internal static class SoloPlay
{
    public const string HowFriendsMeet = "Friends meet on a server:\n./serve starts one, ./play FOLDER joins it.";

    public static bool IsActive => ServerNetworkConfig.Instance.isAvailable;
}
