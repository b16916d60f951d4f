/// <summary>Between the live cards of the rules and the questions and answers about them.</summary>
public static partial class SyncableServerExtensions
{
    public static void SetCards(this CardSelectionRequest request, CardList? cards) => request.Cards = cards is null ? [] : [.. cards];

    public static void SetCards(this MultiCardSelectionRequest request, IEnumerable<CardList> cards) => request.Cards = Lists(cards);

    public static void SetCards(this BuffSelectionRequest request, IEnumerable<CardList> cards) => request.Cards = Lists(cards);

    /// <summary>The cards that an answer names. Numbers that name none are left out.</summary>
    public static CardList ToCardInPlayList(this SyncableSelection selection, Player owner)
    {
        var cards = new CardList();
        foreach (var id in selection.Cards)
            if (owner.state.Find(id) is { } card) cards.Add(card);
        return cards;
    }

    private static IReadOnlyList<IReadOnlyList<ICard>> Lists(IEnumerable<CardList> cards) => [.. cards.Select(static list => (IReadOnlyList<ICard>)[.. list])];
}
