namespace Gallery;

/// <summary>The tribute and referral tabs of a player who has scanned cards and brought in friends.</summary>
internal sealed class TributeScreens : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(static player =>
        {
            player.Do<TributeClient>(static tribute => tribute.SetSafeToGiveRewards());
            player.Cluster.Step(frames: 3);
            player.DoOnServer<TributeServer>(static tribute =>
            {
                tribute.OnTributeNewlyClaimed(cardId: 1, scanCount: 4);
                tribute.OnTributeNewlyScanned(scanCount: 3);
                for (var friend = 0; friend < 12; friend++)
                    tribute.OnReferral();
            });
            player.Cluster.Step(frames: 3);
        });
        shell.Open<ClientTributeStatusUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        // The tabs belong to the shell, and change with the other profile screens.
        shell.UI.HideOverlay<ClientUserProfilePageButtonsUI>();
        visitor.Wait(1);
        visitor.TakePicture();
    }
}
