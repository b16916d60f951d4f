public partial class AIController
{
    public static int DoSelectHero(PlayerState state, ICard card) =>
        ((CardInPlay)card).Asset.m_AIFlags.HasFlag(AIFlags.HealAny)
            ? state.Owner.ID
            : RandomOf(state).Range(0, state.Owner.board.players.Length - 1);

    /// <summary>Picks a random element of the opponent's hero.</summary>
    public static Element DoSelectElement(PlayerState state)
    {
        var elements = Opponent(state).hero.Asset.stats;
        return elements[RandomOf(state).Range(0, elements.Length - 1)];
    }

    public static CardCategory DoSelectCategory(PlayerState state) =>
        (CardCategory)RandomOf(state).Range((int)CardCategory.Attack, (int)CardCategory.Buff);

    public static CardFamily DoSelectFamily(PlayerState state) =>
        (CardFamily)RandomOf(state).Range((int)CardFamily.None, (int)CardFamily.Undead);

    /// <summary>Picks one of the enabled buttons and returns its index.</summary>
    public static int DoSelectOption(PlayerState state, CardSelectionRequest request)
    {
        var options = Enumerable.Range(0, request.Options.Length).Where(option => AnswerRules.MayPress(request, option)).ToArray();
        if (options.Length < 2)
            return options.FirstOrDefault();
        if (request.Card is CardInPlay { IsBarrowArchaeologist: true })
            return AnyCardsWorthRestarting(state) ? 0 : 1;
        if (request.Card is CardInPlay { IsFlyingFortress: true })
            return OpponentHasDamageReductionInPlay(state) ? 1 : 0;
        return options[RandomOf(state).Range(0, options.Length - 1)];
    }

    public static bool AnyCardsWorthRestarting(PlayerState state) =>
        state.m_BuffsInPlay.Any(static buff =>
            buff.Asset.HasCorners
            && !buff.IsDormant
            && buff.CornerRotation != 0
            && buff.FirstAIValue - buff.AIValue + ((buff.Asset.m_AIFlags & AIFlags.AsEntersPlay) != 0 ? 0 : buff.Asset.m_AIPlayValue) > 0
        );

    public static bool OpponentHasDamageReductionInPlay(PlayerState state) =>
        Opponent(state).m_BuffsInPlay.Any(static buff => (buff.Asset.m_AIFlags & (AIFlags.TempDamageReduction | AIFlags.Immunity)) != 0);
}
