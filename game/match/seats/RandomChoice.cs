/// <summary>Answers every request with a random legal choice.</summary>
public sealed class RandomChoice(RandomEntry random) : FirstLegalChoice
{
    private const int OddsOfDeclining = 3;

    public override int DoSelectHero(PlayerState state, ICard card) => random.Range(0, state.Owner.board.players.Length - 1);

    public override SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID) =>
        request.OptionMask != 0 && RollToDecline() ? new SyncableSelection(ownerID, []) : base.DoSelectCards(state, request, ownerID);

    public override List<SyncableSelection> DoSelectBuffs(PlayerState state, BuffSelectionRequest request, int playerID) =>
        request.IsOptional && RollToDecline() ? [] : base.DoSelectBuffs(state, request, playerID);

    public override int DoSelectOption(PlayerState state, CardSelectionRequest request)
    {
        int[] options = [.. Enumerable.Range(0, request.Options.Length).Where(option => AnswerRules.MayPress(request, option))];
        return options.Length == 0 ? 0 : options[random.Range(0, options.Length - 1)];
    }

    public override Element DoSelectElement(PlayerState state, ICard card) =>
        (Element)random.Range((int)Element.Unaligned, (int)Element.Tech_Time);

    public override CardCategory DoSelectCategory(PlayerState state, ICard card) =>
        (CardCategory)random.Range((int)CardCategory.Attack, (int)CardCategory.Item);

    protected override IReadOnlyList<ICard> Order(IReadOnlyList<ICard> cards)
    {
        var shuffled = cards.ToArray();
        for (var i = shuffled.Length - 1; i > 0; i--)
        {
            var other = random.Range(0, i);
            (shuffled[i], shuffled[other]) = (shuffled[other], shuffled[i]);
        }
        return shuffled;
    }

    private bool RollToDecline() => random.Range(1, OddsOfDeclining) == 1;
}
