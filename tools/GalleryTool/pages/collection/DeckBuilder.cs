namespace Gallery;

/// <summary>The deck builder with a card on its way into the deck, and the card library with a card's details.</summary>
internal sealed class DeckBuilder : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(player =>
        {
            player.Give("craftingcurrency", 1180);
            player.GiveDeck("Mountain");
            player.GiveDeck("Astral");
        });
        shell.Open<ClientCollectionUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(1);
        visitor.TakePicture("menu");
        shell.Press("Card library");
        var builder = shell.WaitFor<ClientDeckBuilderUI>();
        visitor.Wait(1);
        visitor.TakePicture("library");
        shell.Press(builder.ShownSlots.ElementAt(2).Object);
        visitor.Wait(1);
        visitor.TakePicture("details");
        shell.Press("close");
        shell.Type(Key.Escape);

        shell.Press("Decks");
        shell.Press("Kiln and Quarry");
        shell.Press("Edit");
        shell.WaitFor<ClientDeckBuilderUI>();
        shell.Press("Action");
        shell.Press("search");
        visitor.Wait(1);
        var row = builder.deckSlotPanel.Actions.Slots[0];
        var removed = row.CardAsset;
        shell.Drag(shell.PlaceOf(row.Object), new Vector2(500, 300));
        shell.Press("Statistics");
        visitor.Wait(1);
        visitor.TakePicture("statistics");
        shell.Press("Statistics");
        var input = shell.World.Get<Input>();
        var from = shell.PlaceOf(builder.ShownSlots.First(slot => slot.CardAsset == removed).Object);
        input.PressPointer(from);
        visitor.Wait(0.1);
        shell.Hover(from + new Vector2(100, 0));
        shell.Hover(new Vector2(1124, 134));
        visitor.Wait(1);
        visitor.TakePicture();
        input.ReleasePointer(new Vector2(1124, 134));
        visitor.Wait(0.1);
        shell.Type(Key.Escape);
        shell.Press("New deck");
        shell.WaitFor<ClientDeckBuilderUI>();
        shell.Press("Storm");
        shell.Press("Air");
        visitor.Wait(1);
        visitor.TakePicture("x empty");
        shell.Open<ClientCollectablesUI>();
        visitor.Wait(1);
        visitor.TakePicture("x collectables");
        shell.Press("Avatars");
        shell.Press("avatar-eagle");
        visitor.Wait(1);
        visitor.TakePicture("x avatars");
        shell.Press("Unlock");
        visitor.Wait(2);
        visitor.TakePicture("x unlocked");
        shell.Press(shell.FindPressable()[0].Object);
        visitor.Wait(1);
        shell.Open<ClientUIUnlockStamps>();
        visitor.Wait(1);
        visitor.TakePicture("x stamps");
        shell.Press("Customise");
        shell.Press("Select Stamp #2");
        visitor.Wait(1);
        visitor.TakePicture("x picker");
        shell.Press("stamp-snail");
        visitor.Wait(1);
        visitor.TakePicture("x customise");
    }
}
