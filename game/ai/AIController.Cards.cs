/// <content>
/// The AI's answers to requests. They need only a <see cref="PlayerState"/>, so they also answer for players who time out, and for
/// everybody during a <see cref="Trial"/>.
/// </content>
public partial class AIController
{
    /// <param name="state">The side of the player who is asked.</param>
    /// <param name="ownerID">Whose cards are offered.</param>
    public static SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID)
    {
        var isOwn = ownerID == state.Owner.ID;
        var owner = isOwn ? state : Opponent(state);
        return !state.Owner.board.useNewAI
            ? DoSelectCards_Default(owner, request)
            : request.CardSelectionType switch
            {
                CardSelectionType.MoveBuffIntoPlay => DoSelectCardsForMoveBuffIntoPlay(owner, request),
                CardSelectionType.MoveFromHand or CardSelectionType.MoveFromDeckOrDiscard => DoSelectCardsForMoveFromHandDeckOrDiscard(
                    owner,
                    request,
                    isOwn
                ),
                CardSelectionType.MoveItemIntoPlay => DoSelectCardsForMoveItemIntoPlay(owner, request),
                CardSelectionType.RemoveItem or CardSelectionType.RemoveItemWeight => DoSelectCardsForRemoveItem(owner, request, isOwn),
                _ => DoSelectCards_Default(owner, request),
            };
    }

    /// <summary>Picks random cards until the request is filled.</summary>
    public static SyncableSelection DoSelectCards_Default(PlayerState owner, CardSelectionRequest request)
    {
        var candidates = Selectable(request);
        var picked = new CardList();
        while (candidates.Count > 0 && (picked.Count == 0 || !CardSelectionComparer.Compare(picked, request.Comparer, request.TargetValue)))
        {
            var place = RandomOf(owner).Range(0, candidates.Count - 1);
            picked.Add(candidates[place]);
            candidates.RemoveAt(place);
        }
        return new SyncableSelection(owner.Owner.ID, [.. picked.Select(static card => card.ID)]);
    }

    public static SyncableSelection DoSelectCardsForMoveBuffIntoPlay(PlayerState owner, CardSelectionRequest request) =>
        _DoSelectCardsForMoveBuffIntoPlay(owner, Selectable(request), request.Card as CardInPlay, request.TargetValue);

    public static SyncableSelection DoSelectCardsForMoveFromHandDeckOrDiscard(
        PlayerState owner,
        CardSelectionRequest request,
        bool selfSelection
    ) =>
        _DoSelectCardsForMoveFromHandDeckOrDiscard(
            owner,
            Selectable(request),
            request.TargetValue,
            request.CardSelectionType,
            selfSelection
        );

    public static SyncableSelection DoSelectCardsForMoveItemIntoPlay(PlayerState owner, CardSelectionRequest request) =>
        _DoSelectCardsForMoveItemIntoPlay(owner, Selectable(request), request.TargetValue, out _);

    public static SyncableSelection DoSelectCardsForRemoveItem(PlayerState owner, CardSelectionRequest request, bool selfSelection) =>
        _DoSelectCardsForRemoveItem(owner, Selectable(request), request.TargetValue, request.CardSelectionType, selfSelection);

    /// <summary>Chooses buffs to put into play, scoring each in a trial.</summary>
    public static SyncableSelection _DoSelectCardsForMoveBuffIntoPlay(
        PlayerState owner,
        CardList candidates,
        CardInPlay? asking,
        int targetValue
    )
    {
        var scores = new List<AICardScore>();
        foreach (var buff in candidates)
            scores.Add(new AICardScore(owner.Owner.ID, buff, buff.FirstAIValue + buff.Asset.m_AIPlayValue));
        // Trials nest only one level deep. Inside a nested one, buffs keep their base score.
        if (owner.Owner.board.TrialSlot < 1)
            ScoreInPlay(owner.Owner, scores);
        foreach (var one in scores)
            if (one.m_Card!.Asset.m_CapAIValueWithHealth)
                one.m_Score = Math.Min(one.m_Score, Board.maxHealth - owner.health);

        var picked = new ScoredPick(scores, RandomOf(owner)).Take(targetValue);
        // The card that moves the buffs is worth no more than they are.
        if (asking is not null)
            asking.PlayWeightCap = picked.Sum(static pick => pick.m_Score);
        return Answer(owner, picked);
    }

    private static void ScoreInPlay(Player player, List<AICardScore> buffs)
    {
        var board = player.board;
        var state = player.state;
        using var trial = new Trial(board, 1);
        foreach (var one in buffs)
        {
            var buff = one.m_Card!;
            state.TakeOut(buff);
            state.Renew(buff);
            CardEffectProcessor._MoveBuffsIntoPlay(player, buff, [buff], player);
            board.ValidateBuffScore(player, board.GetTarget(player), buff, ref one.m_Score);
            trial.Undo();
        }
    }

    /// <summary>Chooses cards to give up from a hand, or to fetch from a deck or discard pile.</summary>
    public static SyncableSelection _DoSelectCardsForMoveFromHandDeckOrDiscard(
        PlayerState owner,
        CardList candidates,
        int targetValue,
        CardSelectionType type,
        bool selfSelection
    )
    {
        var opponent = Opponent(owner);
        var rivals = 0f;
        var rivalOffence = 0f;
        foreach (var buff in opponent.m_BuffsInPlay)
        {
            rivals += buff.AIValue;
            rivalOffence += buff.AIValue * buff.Asset.m_Offence;
        }
        var need = Math.Max(0, 20 - owner.health);

        var scores = new List<AICardScore>();
        foreach (var card in candidates)
        {
            var value = ValueOf(card);
            scores.Add(new AICardScore(owner.Owner.ID, card, type == CardSelectionType.MoveFromHand ? -value - Draws(card) : value));
        }
        return Answer(
            owner,
            new ScoredPick(scores, RandomOf(owner)) { LowestFirst = !selfSelection, PicksNearBest = true }.Take(targetValue)
        );

        float ValueOf(CardInPlay card)
        {
            var asset = card.Asset;
            var value =
                (asset.m_AIFlags & AIFlags.Removal) != 0
                    ? rivals + 5 + rivalOffence * need / 20
                    : (Math.Max(0, owner.health - 20) + 7 + Math.Max(0, 15 - opponent.health)) * asset.m_Offence
                        + (0.5f * rivalOffence + need + 3) * asset.m_Defence
                        + 2 * asset.m_Utility;
            if (!asset.IsItem)
                return owner.HasAccessToElementOrOrder(card) ? value : value * 0.5f;
            var element = asset.Stat(0);
            return
                !owner.HasAccessToElement(element) && (Count(owner, MoveFrom.HandOrDeck, element) > 0 || BuffsOf(owner, element).Count > 0)
                ? value + 7
                : value;
        }

        // The extra value of a hand card that draws or fetches cards.
        float Draws(CardInPlay card)
        {
            var flags = card.Asset.m_AIFlags;
            if ((flags & AIFlags.Draw) != 0)
                return owner.m_Deck.Count > 0 ? Math.Min(owner.m_Deck.Count, 10) : -7;
            if ((flags & AIFlags.DrawItem) == 0)
                return 0;
            foreach (var other in owner.m_Deck)
                if (other.Asset.IsItem && owner.m_Items.Any(item => item.Asset != other.Asset))
                    return 7;
            return -10;
        }
    }

    private static PlayerState Opponent(PlayerState state) => state.Owner.board.GetTarget(state.Owner).state;

    private static RandomEntry RandomOf(PlayerState state) => state.Owner.board.Random;

    private static CardList Selectable(CardSelectionRequest request) => ConvertICardListToCardInPlayList(AnswerRules.Selectable(request));

    public static CardList ConvertICardListToCardInPlayList(IEnumerable<ICard> cards) => [.. cards.Cast<CardInPlay>()];

    private static SyncableSelection Answer(PlayerState owner, List<AICardScore> picked) =>
        new(owner.Owner.ID, [.. picked.Select(static pick => pick.m_Card!.ID)]);

    private static int Count(PlayerState owner, MoveFrom from, Element element) =>
        owner.Owner.FilterCards(from, CardCategory.Any, CardType.Any, element, null).Count;

    private static CardList BuffsOf(PlayerState owner, Element element) =>
        CardEffectProcessor.FilterBuffsInPlay(owner.Owner, CardType.Any, element, BuffSelectEffectFilter.None);
}
