/// <summary>The menu of cards, decks and cosmetics.</summary>
public sealed class ClientCollectionUI : ClientUIScreen;
