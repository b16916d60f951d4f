using Tarvel.Infrastructure;
using static ActivityColors;

/// <summary>What a row of the social list says about a player.</summary>
/// <param name="IsFaded">True for a friend who is offline.</param>
public sealed record SocialStatus(string Text, Color TextColor, Color BarColor, bool IsFaded = false)
{
    public static SocialStatus Of(SocialPlayerRecord player, FriendListClient friendList) =>
        player switch
        {
            ChallengeOutRecord sent => new(
                $"You challenged {sent.DisplayName.BaseNameOrUnknown} {Util.GetElapsedTimeAsString(sent.TimeSent)}",
                Palette.Cream,
                ChallengeColor
            ),
            ChallengeInRecord received => new(Since(received.TimeReceived), Palette.Cream, ChallengeColor),
            { Item: FriendClient friend } => Of(friend, withTimes: true),
            { Mode: SocialFilter.Blocked } => new("Blocked", BlockedColor, BlockedColor),
            { Item: PlayerReferenceClient reference } => OfRecentOrNearby(reference, friendList),
            _ => throw new ArgumentException($"Unknown friend filter: {player.Mode}"),
        };

    /// <param name="withTimes">Adds how long the friend has been in their match, or offline.</param>
    public static SocialStatus Of(FriendClient friend, bool withTimes)
    {
        if (!friend.VisibleAsOnline)
        {
            var offline =
                withTimes && friend.TryGetProperty(PresenceKeys.LastLogoutTime, out DateTime logoutTime)
                    ? $"Offline (last online: {Util.GetElapsedTimeAsString(logoutTime)})"
                    : "Offline";
            return new(offline, OfflineColor, OfflineColor, IsFaded: true);
        }

        var activity = friend.GetCurrentActivity();
        var label = ActivityToString(activity, out var colour);
        var matchTime =
            withTimes && activity.IsInMatch() ? $": {Util.GetMatchTimeAsString(friend.GetTimeInMatch(LocalPlayer.ServerUtcNow))}" : "";
        return new($"Online ({label}{matchTime})", colour, colour);
    }

    /// <summary>Returns how the last match against a recent opponent ended. Empty for any other player.</summary>
    public static string ResultAgainst(PlayerReferenceClient? player) =>
        player is null || !player.TryGetProperty("result", out bool hasWon) ? ""
        : hasWon ? "You won"
        : "You lost";

    /// <summary>Returns the card id of the hero that a recent opponent played. Null for any other player.</summary>
    public static int? HeroOf(PlayerReferenceClient? player) =>
        player is not null && player.TryGetProperty("hero", out int id) && CardsAsset.Instance.TryGetValue(id, out _) ? id : null;

    private static string Since(DateTime time) => Util.Capitalize(Util.GetElapsedTimeAsString(time));

    private static SocialStatus OfRecentOrNearby(PlayerReferenceClient player, FriendListClient friendList)
    {
        var status = new SocialStatus(Since(player.TimeAdded), Palette.Cream, RecentColor);
        return friendList.FindFriend(player.Puid) switch
        {
            { VisibleAsOnline: true } => status with { BarColor = OnlineColor },
            not null => status with { BarColor = OfflineColor, IsFaded = true },
            null when friendList.IsBlocked(player.Puid) => status with { BarColor = BlockedColor },
            null => status,
        };
    }
}
