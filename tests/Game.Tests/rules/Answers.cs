/// <summary>
/// The scripted answers to the rules' questions, in order. After them, it gives the first legal answer.
/// </summary>
public sealed class Answers : FirstLegalChoice
{
    private readonly Queue<string> texts = [];

    public void Set(string[] answers)
    {
        texts.Clear();
        foreach (var answer in answers)
            texts.Enqueue(answer);
    }

    public void ShouldBeUsedUp(string play) => texts.ShouldBeEmpty($"'{play}' answers more than was asked");

    public override int DoSelectHero(PlayerState state, ICard card) =>
        texts.TryDequeue(out var text)
            ? text == "me"
                ? 0
                : 1
            : base.DoSelectHero(state, card);

    public override SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID) =>
        texts.TryDequeue(out var text)
            ? new SyncableSelection(ownerID, Pick(request.Cards, text))
            : base.DoSelectCards(state, request, ownerID);

    public override SyncableSelection DoMoveCards(PlayerState state, MultiCardSelectionRequest request) =>
        texts.TryDequeue(out var text)
            ? new SyncableSelection(0, Pick([.. request.Cards.SelectMany(static list => list)], text))
            : base.DoMoveCards(state, request);

    public override List<SyncableSelection> DoSelectBuffs(PlayerState state, BuffSelectionRequest request, int playerID)
    {
        if (!texts.TryDequeue(out var text))
            return base.DoSelectBuffs(state, request, playerID);
        var picked = request.Targets.Select((target, i) => new SyncableSelection(target, Pick(request.Cards[i], text)));
        return [.. picked.Where(static selection => selection.Cards.Count > 0)];
    }

    public override int DoSelectOption(PlayerState state, CardSelectionRequest request) =>
        texts.TryDequeue(out var text)
            ? Array.IndexOf(request.Options, Enum.Parse<CustomDialogButton>(text))
            : base.DoSelectOption(state, request);

    public override Element DoSelectElement(PlayerState state, ICard card) =>
        texts.TryDequeue(out var text) ? Enum.Parse<Element>(text) : base.DoSelectElement(state, card);

    public override CardCategory DoSelectCategory(PlayerState state, ICard card) =>
        texts.TryDequeue(out var text) ? Enum.Parse<CardCategory>(text) : base.DoSelectCategory(state, card);

    /// <summary>Lets the AI pay, unless the next answer is "pay" with a list of cards.</summary>
    public override ComboPaymentResult DoSelectComboPayment(
        PlayerState state,
        ICard card,
        List<ElementBits> cost,
        CardList cards,
        int numWildCards,
        Player.ComboFlags comboFlags
    )
    {
        if (!texts.TryPeek(out var text) || !text.StartsWith("pay ", StringComparison.Ordinal))
            return base.DoSelectComboPayment(state, card, cost, cards, numWildCards, comboFlags);
        texts.Dequeue();
        return new ComboPaymentResult(Pick(cards, text["pay ".Length..]), text == "pay nothing");
    }

    /// <summary>Cards by name; of several with one name each is taken once.</summary>
    private static List<int> Pick(IReadOnlyList<ICard> offered, string text)
    {
        var left = offered.ToList();
        var picked = new List<int>();
        foreach (var name in text.Split(' '))
        {
            if (left.Find(card => ((CardInPlay)card).Name == name) is not { } card)
                continue;
            left.Remove(card);
            picked.Add(card.ID);
        }
        return picked;
    }
}
