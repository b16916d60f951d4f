using CardData;
using Tarvel.Infrastructure;

/// <summary>A leaderboard that the player can choose.</summary>
/// <param name="id">One of <see cref="LeaderboardActivities"/>.</param>
/// <param name="order">Gives the board its icon and colour. Null for a board that belongs to no order.</param>
public sealed record LeaderboardActivity(string id, string name, Order? order = null)
{
    public Sprite? icon => order?.PlainIcon();

    public Color? colour => order?.Colour();

    public void ProviderLeaderboard(LeaderboardFilter filter, Action<LeaderboardWindow[]> onGotLeaderboard) =>
        LeaderboardViewer.LeaderboardRPC(id, filter, onGotLeaderboard);
}
