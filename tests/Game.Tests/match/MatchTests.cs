public class MatchTests
{
    /// <summary>
    /// The covering set is the smallest that uses every card keyword. After larger changes, run "tools/cards report
    /// 10000".
    /// </summary>
    [Fact]
    public void TheCoveringSetUsesEveryEffectTriggerAndCondition()
    {
        var report = MatchReport.Of(CardFiles.Load(Path.Combine(AppContext.BaseDirectory, "cards", "covering")), matches: 100);
        report.Errors.ShouldBeEmpty();
        report.Unused.ShouldBeEmpty();
    }

    [Fact]
    public void TheShippedCardsPlayWithoutErrors() => MatchReport.Of(CardFiles.Load(CardFiles.Folder), matches: 100).Errors.ShouldBeEmpty();

    /// <summary>
    /// Random cards may trigger each other endlessly or have no target, which the rules log. Any other error fails.
    /// </summary>
    [Fact]
    public void RandomlyGeneratedCardsNeverBreakAMatch()
    {
        string[] expected = ["answers an endless chain", "Null target in DoRestrictHero()", "The match does not end"];
        for (var seed = 0; seed < 5; seed++)
            MatchReport
                .Of(new RandomCards(new RandomEntry(seed)).Write(300), matches: 20)
                .Errors.Where(fault => !expected.Any(fault.Contains))
                .ShouldBeEmpty($"cards {seed}");
    }
}
