namespace Gallery;

/// <summary>The social panel with friends in every state, the view of one of them, and an empty list.</summary>
internal sealed class SocialPanel : ClientPage
{
    private static readonly (string Name, string Avatar, PublicPlayerActivity Activity)[] Friends =
    [
        ("<b>Pike</b>", "avatar-hind", PublicPlayerActivity.FrontendDeckBuilder),
        ("WWWWWWWWWWWWWWW", "avatar-eagle", PublicPlayerActivity.FrontendStore),
        ("Светлана", "avatar-hound", PublicPlayerActivity.Frontend),
        ("Oddny Vale", "avatar-dragon", PublicPlayerActivity.Frontend),
    ];

    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(TestShell.GiveBelongings);
        foreach (var (name, avatar, activity) in Friends)
        {
            var friend = shell.Cluster.StartPlayer(shell.Server, name, world => world.FixTag(avatar));
            friend.Give(avatar);
            friend.Do(() => friend.User.Avatar = friend.Payout<AvatarIcon>(avatar));
            friend.Do(() => friend.User.OnScreenChanged(activity));
            shell.Player.Befriend(friend);
        }
        shell.Player.AddOfflineFriends(
            LeaderboardActivities.TotalOrderLevel,
            Enumerable.Range(1, 196).Select(static i => ($"Hollis {i}", 0.0))
        );
        shell.Press("Friends");
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(1.5);
        visitor.TakePicture("friends");

        shell.Press("Oddny Vale");
        visitor.Wait(0.2);
        visitor.TakePicture("friend");

        shell.Press("Back to list");
        shell.Press("Blocked");
        visitor.Wait(0.5);
        visitor.TakePicture("empty");
    }
}
