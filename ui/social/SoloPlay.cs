/// <summary>What solo players are told about friends. Their server runs in their own process, and nobody else can join it.</summary>
internal static class SoloPlay
{
    public const string HowFriendsMeet = "Friends meet on a server:\n./serve starts one, ./play FOLDER joins it.";

    public static bool IsActive => ServerNetworkConfig.Instance.isAvailable;
}
