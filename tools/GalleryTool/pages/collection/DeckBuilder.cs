using Tarvel.Infrastructure;

namespace Gallery;

/// <summary>The card library with a card's details, and the deck builder with a card on its way into the deck.</summary>
internal sealed class DeckBuilder : ClientPage
{
    public override void ConfigureServer(World world) => PlayerProgressExt.OmitGoals(world);

    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(player =>
        {
            player.Give("craftingcurrency", 380);
            player.GiveDeck("Mountain");
            player.GiveDeck("Astral");
            player.DoOnServer<CardLibraryServer>(static library =>
            {
                library.AddPhysicalCopy(cardId: 1002, vexilTagId: 1, TagClaimMode.MULTI, xp: 150);
                library.AddPhysicalCopy(cardId: 1002, vexilTagId: 2, TagClaimMode.MULTI, xp: 900);
            });
        });
        shell.Open<ClientCollectionUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        shell.Press("Card library");
        var builder = shell.WaitFor<ClientDeckBuilderUI>();
        visitor.Wait(1);
        visitor.TakePicture("library");
        shell.Press(builder.ShownSlots.ElementAt(1).Object);
        visitor.Wait(1);
        visitor.TakePicture("details");
        shell.Press("Close");
        shell.Press("Back");

        shell.Press("Decks");
        shell.Press("Kiln and Quarry");
        shell.Press("Edit");
        shell.WaitFor<ClientDeckBuilderUI>();
        shell.Press("Action");
        shell.Press("Statistics");
        shell.Drag(shell.PlaceOf(builder.deckSlotPanel.Actions.Slots[0].Object), new Vector2(500, 300));

        shell.World.Get<Input>().PressPointer(shell.PlaceOf(builder.ShownSlots.First().Object));
        visitor.Wait(0.1);
        shell.Hover(new Vector2(1124, 134));
        visitor.Wait(1);
        visitor.TakePicture();
    }
}
