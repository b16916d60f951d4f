/// <summary>What an AI makes of a card that its author says nothing about: found out once, by a rehearsal.</summary>
/// <param name="Value">Of a buff without corners or an item: what it still brings while it stands in play.</param>
/// <param name="Corners">The same for each corner of a buff.</param>
/// <param name="PlayValue">What the card does at once when it is played.</param>
/// <param name="Offence">The part of harm in all it does; with the two others it makes up 1.</param>
internal sealed record CardWorth(float Value, float[] Corners, float PlayValue, float Offence, float Defence, float Utility)
{
    /// <summary>Nothing to a hero in full health.</summary>
    public bool IsHealing { get; private init; }

    public static CardWorth Of(CardAsset card)
    {
        if (card.IsHero) return new CardWorth(0, [], 0, 0, 0, 1);
        var (atOnce, later) = Rehearsal.Played(card);
        var (offence, defence, utility) = (Math.Max(0, atOnce.Offence + later.Offence), Math.Max(0, atOnce.Defence + later.Defence), Math.Max(0, atOnce.Utility + later.Utility));
        var all = offence + defence + utility;
        if (all == 0) (utility, all) = (1, 1);
        var corners = !card.IsLingering ? [] : Enumerable.Range(0, Math.Max(1, card.NumCorners)).Select(corner => Math.Max(0, Rehearsal.InPlay(card, corner).Total)).ToArray();
        return new CardWorth(corners.FirstOrDefault(), corners, atOnce.Total, offence / all, defence / all, utility / all) { IsHealing = false };
    }
}
