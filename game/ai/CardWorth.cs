/// <summary>The AI's estimate of a card whose author gives none, in health points.</summary>
/// <param name="AtOnce">The value of playing the card.</param>
/// <param name="Later">Its value over the following rounds.</param>
/// <param name="Corners">The remaining value of a card in play at each corner, without that corner's immediate
/// effect.</param>
public sealed record CardWorth(float AtOnce, float Later, float[] Corners)
{
    /// <summary>The offensive share of the card's value. With <see cref="Defence"/> and <see cref="Utility"/> it adds up to 1.</summary>
    public float Offence { get; private init; }

    public float Defence { get; private init; }

    public float Utility { get; private init; } = 1;

    /// <summary>Estimates a card by simulating it in a <see cref="CardSimulation"/>.</summary>
    public static CardWorth Of(CardAsset card)
    {
        if (card.IsHero)
            return new CardWorth(0, 0, [0]);
        var (atOnce, later) = CardSimulation.Played(card);
        var corners = new float[card.IsLingering ? Math.Max(1, card.NumCorners) : 1];
        for (var i = 0; i < corners.Length && card.IsLingering; i++)
            corners[i] = Math.Max(0, CardSimulation.InPlay(card, i).Total);

        var all = atOnce + later;
        var offence = Math.Max(0, all.Offence);
        var defence = Math.Max(0, all.Defence);
        var sum = offence + defence + Math.Max(0, all.Utility);
        if (sum > 0)
        {
            offence = offence / sum;
            defence = defence / sum;
        }
        return new CardWorth(atOnce.Total, later.Total, corners)
        {
            Offence = offence,
            Defence = defence,
            Utility = 1 - offence - defence,
        };
    }
}
