using CardData;

/// <summary>How many buffs a <see cref="BuffSelectionRequest"/> lets the player pick, and which pick breaks its element limits.</summary>
public static class BuffPickRules
{
    /// <summary>What the request wants, or fewer when the candidates and the limits allow no more.</summary>
    public static int CountToPick(BuffSelectionRequest request)
    {
        int[] counts = [.. request.Cards.Select((candidates, target) => CountAllowed(candidates, request.ElementLimit?[target]))];
        var possible = request.IsMultiSelect ? counts.Sum() : counts.DefaultIfEmpty().Max();
        return Math.Min(request.TargetValue, possible);
    }

    /// <summary>Returns the oldest pick of an element that was picked too often, or null.</summary>
    /// <param name="picked">The picks in one lane, the oldest first.</param>
    public static CardAsset? FindOverLimit(IEnumerable<CardAsset> picked, IReadOnlyDictionary<Element, int>? limits)
    {
        if (limits is null)
            return null;

        foreach (var (element, limit) in limits)
        {
            var matching = picked.Where(card => card.ElementMatches(element)).ToList();
            if (matching.Count > Math.Max(limit, 0))
                return matching[0];
        }
        return null;
    }

    private static int CountAllowed(IReadOnlyList<ICard> candidates, IReadOnlyDictionary<Element, int>? limits)
    {
        List<CardAsset> allowed = [];
        foreach (var card in candidates.Select(static card => CardsAsset.FindCard(card.AssetID)).OfType<CardAsset>())
        {
            if (FindOverLimit(allowed.Append(card), limits) is null)
                allowed.Add(card);
        }
        return allowed.Count;
    }
}
