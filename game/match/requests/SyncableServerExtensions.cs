/// <summary>Converts between the rules' live cards and the requests and answers about them.</summary>
public static partial class SyncableServerExtensions
{
    public static void SetCards(this CardSelectionRequest request, CardList? cards) => request.Cards = cards is null ? [] : [.. cards];

    public static void SetCards(this MultiCardSelectionRequest request, IEnumerable<CardList> cards) => request.Cards = ToLists(cards);

    public static void SetCards(this BuffSelectionRequest request, IEnumerable<CardList> cards) => request.Cards = ToLists(cards);

    /// <summary>Returns the cards that an answer names. Unknown ids are skipped.</summary>
    public static CardList ToCardInPlayList(this SyncableSelection selection, Player owner)
    {
        var cards = new CardList();
        foreach (var id in selection.Cards)
            if (owner.state.Find(id) is { } card)
                cards.Add(card);
        return cards;
    }

    /// <summary>Updates the abilities of all cards in play, then takes a snapshot for display.</summary>
    public static SyncablePlayerState CreateSyncablePlayerState(this PlayerState state)
    {
        state.hero.UpdateAbilityInfo(state.Owner);
        foreach (var item in state.m_Items)
            item.UpdateAbilityInfo(state.Owner);
        foreach (var buff in state.m_BuffsInPlay)
            buff.UpdateAbilityInfo(state.Owner);
        return new SyncablePlayerState
        {
            Health = state.health,
            Hero = state.hero.CreateSyncableAbilityCard(),
            Items = [.. state.m_Items.Select(CreateSyncableAbilityCard)],
            Hand = CreateSyncableCards(state.m_Hand),
            Buffs = [.. state.m_BuffsInPlay.Select(CreateSyncableBuffCard)],
            Discards = CreateSyncableCards(state.m_DiscardPile),
            LastDiscards = CreateSyncableCards(state.GetDiscards()),
            DeckCount = state.m_Deck.Count,
        };
    }

    public static SyncableAbilityCard CreateSyncableAbilityCard(this CardInPlay card) =>
        new()
        {
            ID = card.ID,
            AssetID = card.AssetID,
            Abilities = card.Abilities,
            Store = CreateSyncableCards(card.CardStore),
        };

    public static SyncableBuffCard CreateSyncableBuffCard(this CardInPlay card) =>
        new()
        {
            ID = card.ID,
            AssetID = card.AssetID,
            Abilities = card.Abilities,
            Store = CreateSyncableCards(card.CardStore),
            Rotation = card.m_CornerRotation,
            HasAbility = card.HasAbility,
            IsDormant = card.IsDormant,
        };

    private static IReadOnlyList<ICard> CreateSyncableCards(CardList cards) => [.. cards.Select(static card => card.ToSyncableCard())];

    private static IReadOnlyList<IReadOnlyList<ICard>> ToLists(IEnumerable<CardList> cards) =>
        [.. cards.Select(static list => (IReadOnlyList<ICard>)[.. list])];
}
