using CardData;

/// <summary>Made-up results, with which the debug entries and the gallery show the award sequences.</summary>
public static class SampleResults
{
    /// <summary>Returns a victory that crosses a level.</summary>
    public static MatchEndDigest Victory()
    {
        var hero = AIOpponentDecks.Instance.TryGetDeck(Order.Mountain)!.Deck.Hero;
        var curve = ProgressionConfig.Instance.orderCurve;
        var change = new XPLevelDelta
        {
            xpBefore = new XPLevel(6, curve.GetXPRangeForLevel(6) / 2),
            xpAfter = new XPLevel(7, curve.GetXPRangeForLevel(7) / 5),
        };
        return new MatchEndDigest
        {
            lobbyId = "sample",
            wasWinner = true,
            heroPlayed = hero,
            userLevel = 31,
            awardedVictoryGold = true,
            allowRematch = true,
            orderXPChanges = [new() { order = hero.order1, xpChange = change }],
            playersInMatch = [new() { isCurrentPlayer = true }, new() { displayName = "Oddny Vale", selectedDeckHeroId = 1001 }],
        };
    }

    /// <summary>Returns three daily missions: one complete, one half done and one untouched.</summary>
    public static List<ActiveMission> Missions() =>
        [
            .. MissionDatabase
                .Instance.data.Where(static type => type.dailyWeight > 0 && type.targetAmount > 1)
                .Take(3)
                .Select(static (type, index) => new ActiveMission(type, type.targetAmount * (2 - index) / 2)),
        ];
}
