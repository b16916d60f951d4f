using CardData;

namespace Gallery;

/// <summary>The profile, the achievements with a toast, and a leaderboard of a player who has played for a while.</summary>
internal sealed class ProfileScreens : ClientPage
{
    private static readonly string[] Rivals = ["Thistledown", "Oriel", "Nine of Bells", "WWWWWWWWWWWWWWW", "Светлана", "Pennywort"];

    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(static player =>
        {
            player.Give("avatar-tiger");
            player.Do(() => player.User.Avatar = player.Payout<AvatarIcon>("avatar-tiger"));
            player.DoOnServer<OnlineUserServer>(static user =>
            {
                foreach (var (index, experience) in new[] { 9000, 1500, 5200, 2600, 7100, 420 }.Index())
                    user.AddOrderXP(OrderXPDictionary.qualifyingOrders[index], experience);
            });
            var level = player.ServerHalf<OnlineUserServer>().GetOrderLevel(Order.Storm).level;
            double[] leads = [30, 28, 25, 21, 21, -2];
            player.AddOfflineFriends(LeaderboardActivities.OrderLevel(Order.Storm), Rivals.Zip(leads.Select(lead => level + lead)));
            player.Cluster.Step(frames: 5);
        });
        shell.Open<ClientUserProfileUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(1.5);
        visitor.TakePicture("profile");

        shell.Press("Share");
        visitor.Wait(0.5);
        visitor.TakePicture("share");

        shell.Press("Cancel");
        shell.Press("Leaderboards");
        shell.Press("Storm Level");
        visitor.Wait(1);
        visitor.TakePicture("leaderboard");

        shell.Press("Achievements");
        shell.WaitFor<ClientAchievementsUI>();
        shell.Player.DoOnServer<OnlineUserServer>(static user => user.AddOrderXP(Order.Tech, 3000));
        visitor.Wait(1);
        visitor.TakePicture("achievements");
    }
}
