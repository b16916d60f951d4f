namespace Gallery;

/// <summary>The list of decks, and the cosmetics that can be chosen for one.</summary>
internal sealed class DeckList : ClientPage
{
    public override void ConfigureServer(World world) => PlayerProgressExt.OmitGoals(world);

    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(player =>
        {
            player.Give("craftingcurrency", 380);
            foreach (var payout in (string[])["back-astral", "back-storm", "playmat-astral"])
                player.Give(payout);
            foreach (var order in (string[])["Astral", "Dread", "Mountain", "Nature", "Storm"])
                player.GiveDeck(order);
            player.Submit(player.Get(static () => new UserDeck("sketch", "Sketch", shareCode: null)));
        });
        shell.Player.Do(static () => ClientSelectDeckUI.ConfigureAndShow((ClientSelectDeckUI.SelectDeckUIOptions)94, null));
        shell.WaitFor<ClientSelectDeckUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        shell.Press(shell.WaitFor<ClientSelectDeckUI>().Slots[0].Object);
        shell.Press("Playmat");
        shell.Press("playmat-astral");
        shell.Press("Select");
        shell.WaitFor<ClientSelectDeckUI>();
        shell.Press("Card back");
        shell.Press("back-astral");
        shell.Press("Select");
        shell.WaitFor<ClientSelectDeckUI>();
        visitor.Wait(1);
        visitor.TakePicture();

        shell.Press("Card back");
        shell.Press("back-mountain");
        visitor.Wait(0.5);
        visitor.TakePicture("card backs");
    }
}
