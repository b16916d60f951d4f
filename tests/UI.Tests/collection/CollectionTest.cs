using System.Numerics;

/// <summary>A whole client, and the steps that a player takes on the collection's screens.</summary>
public abstract class CollectionTest(Action<World>? configureServer = null) : IDisposable
{
    protected const string Dust = "craftingcurrency";

    protected static readonly Vector2 OverDeck = new(1090, 300);
    protected static readonly Vector2 OverGrid = new(500, 300);

    protected TestShell Shell { get; } = new(configureServer: configureServer);

    protected TestGameClient Player => Shell.Player;

    protected ClientDeckBuilderUI Builder => Shell.UI.GetScreen<ClientDeckBuilderUI>()!;

    protected UserDeck Deck => Builder.deckUnderConstruction!;

    /// <summary>The decks as the server holds them.</summary>
    protected List<UserDeck> StoredDecks => [.. Player.ServerHalf<DeckListServer>().AllDecks];

    public void Dispose()
    {
        Shell.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static CardAsset Card(string name) => CardsAsset.Instance.AllCards.Single(card => card.frontFacingName == name);

    protected static UserDeck DeckOf(string name, params CardAsset[] cards)
    {
        var deck = new UserDeck { FrontFacingName = name };
        foreach (var card in cards)
            deck.TryAddCard(card).ShouldBeTrue();
        return deck;
    }

    protected ClientSelectDeckUI OpenDeckList()
    {
        ClientCollectionUI.DecksSelected();
        return Shell.WaitFor<ClientSelectDeckUI>();
    }

    /// <summary>Opens the builder from the deck list, and waits until its grid is full.</summary>
    protected void Edit(UserDeck deck)
    {
        OpenDeckList();
        Shell.UI.SwitchScreen<ClientDeckBuilderUI>()!.Configure(deck, ClientDeckBuilderUI.BuildDeckUIOptions.AllowBuilding);
        WaitForGrid();
    }

    protected void WaitForGrid()
    {
        Shell.WaitFor<ClientDeckBuilderUI>();
        Shell.Wait(1.2);
    }

    /// <summary>Turns the wheel until a card's slot is in view.</summary>
    protected UICardLibrarySlot ScrollTo(CardAsset card)
    {
        var slot = Builder.ShownSlots.Single(slot => slot.CardAsset == card);
        Shell.Hover(OverGrid);
        Shell.WaitUntil(() =>
        {
            var y = Shell.PlaceOf(slot.Object).Y;
            if (y is > 100 and < 480)
                return true;
            Shell.World.Get<Input>().Scroll(new Vector2(0, y > 300 ? 1 : -1));
            Shell.Wait(0.2);
            return false;
        });
        return slot;
    }

    protected void DragIntoDeck(CardAsset card)
    {
        var from = Shell.PlaceOf(ScrollTo(card).Object);
        Shell.Drag(from, OverDeck with { Y = from.Y });
    }

    protected void DragOutOfDeck(UIDeckSlot row)
    {
        var from = Shell.PlaceOf(row.Object);
        Shell.Drag(from, OverGrid with { Y = from.Y });
    }

    protected void Rename(string name)
    {
        Shell.Press("Deck name");
        Shell.Type(Key.End);
        for (var i = 0; i < UserDeck.MAX_DECK_NAME_LENGTH; i++)
            Shell.Type(Key.Backspace);
        Shell.Type(name);
    }

    /// <summary>The popup takes no press until it has appeared.</summary>
    protected void DismissRewardPopup()
    {
        Shell.Wait(2);
        Shell.Press("OK");
    }

    protected void PressBack() => Shell.Press("Back");
}
