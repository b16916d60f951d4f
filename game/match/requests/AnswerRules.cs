/// <summary>
/// Holds a seat's answer against the question: cards that were offered and may be picked, each once, within the limits,
/// and as many as asked for unless the question lets it be less.
/// </summary>
internal static class AnswerRules
{
    public static bool Fits(CardSelectionRequest request, SyncableSelection answer) => Fits(request, answer, Selectable(request));

    public static bool Fits(MultiCardSelectionRequest request, SyncableSelection answer) => Fits(request, answer, [.. request.Cards.SelectMany(static list => list)]);

    public static List<ICard> Selectable(CardSelectionRequest request) => [.. request.Cards.Where((_, index) => request.IsSelectable(index))];

    public static bool MayPress(CardSelectionRequest request, int option) =>
        (uint)option < (uint)request.Options.Length && (request.OptionMask == 0 || (request.OptionMask & 1 << option) != 0);

    /// <summary>An AI names the cards' owner where a seat names the button: with a card it means the first button, without one the next.</summary>
    public static SyncableSelection WithButton(CardSelectionRequest request, SyncableSelection judged) =>
        new(judged.Cards.Count > 0 || request.Options.Length < 2 ? 0 : 1, judged.Cards);

    /// <summary>The list that the first card is from; the pressed button where there is no card.</summary>
    public static int ListOf(MultiCardSelectionRequest request, SyncableSelection answer)
    {
        for (var i = 0; i < request.Cards.Count && answer.Cards.Count > 0; i++)
            if (request.Cards[i].Any(card => card.ID == answer.Cards[0])) return i;
        return answer.PlayerID;
    }

    public static bool Fits(BuffSelectionRequest request, List<SyncableSelection> answer)
    {
        var picked = 0;
        var players = new HashSet<int>();
        foreach (var selection in answer)
        {
            var target = IndexOf(request.Targets, selection.PlayerID);
            if (target < 0 || !players.Add(selection.PlayerID) || Pick(request.Cards[target], selection.Cards) is not { } cards || !IsWithinLimits(request, target, cards)) return false;
            picked += cards.Count;
        }
        if (picked > request.TargetValue || !request.IsMultiSelect && answer.Count(static selection => selection.Cards.Count > 0) > 1) return false;
        return picked == request.TargetValue || (picked == 0 ? request.IsOptional : request.IsAmountOptional) || !CouldTakeMore(request, answer);
    }

    public static bool IsWithinLimits(BuffSelectionRequest request, int target, IReadOnlyCollection<ICard> cards) =>
        request.ElementLimit is null || request.ElementLimit[target].All(limit => cards.Count(card => CardAsset.Of(card).ElementMatches(limit.Key)) <= limit.Value);

    private static bool Fits(BaseCardSelectionRequest request, SyncableSelection answer, List<ICard> selectable)
    {
        if ((uint)answer.PlayerID >= (uint)request.Options.Length || Pick(selectable, answer.Cards) is not { } cards) return false;
        if (request.Comparer == CardSelectionComparer.Type.Count && cards.Count > request.TargetValue) return false;
        return CardSelectionComparer.Compare(cards, request.Comparer, request.TargetValue) || (request.OptionMask & 1 << answer.PlayerID) != 0 || cards.Count == selectable.Count;
    }

    private static List<ICard>? Pick(IReadOnlyList<ICard> offered, List<int> ids)
    {
        var cards = new List<ICard>();
        foreach (var id in ids)
        {
            if (offered.FirstOrDefault(card => card.ID == id) is not { } card || cards.Contains(card)) return null;
            cards.Add(card);
        }
        return cards;
    }

    private static bool CouldTakeMore(BuffSelectionRequest request, List<SyncableSelection> answer)
    {
        for (var target = 0; target < request.Targets.Count; target++)
        {
            var selection = answer.Find(selection => selection.PlayerID == request.Targets[target]);
            if (!request.IsMultiSelect && selection is null && answer.Count > 0) continue;
            var cards = selection is null ? [] : Pick(request.Cards[target], selection.Cards)!;
            if (request.Cards[target].Any(card => !cards.Contains(card) && IsWithinLimits(request, target, [.. cards, card]))) return true;
        }
        return false;
    }

    private static int IndexOf(IReadOnlyList<int> targets, int id)
    {
        for (var i = 0; i < targets.Count; i++)
            if (targets[i] == id) return i;
        return -1;
    }
}
