public class MatchTests
{
    /// <summary>The smallest set of cards that makes use of every word that a card may hold. Run "tools/cards report 10000" after greater changes.</summary>
    [Fact]
    public void EveryWordOfTheVocabularyWorksInMatches()
    {
        var report = MatchReport.Of(CardFiles.Load(Path.Combine(AppContext.BaseDirectory, "cards", "covering")), matches: 100);
        report.Faults.ShouldBeEmpty();
        report.Unused.ShouldBeEmpty();
    }

    [Fact]
    public void TheGamesOwnCardsPlay() => MatchReport.Of(CardFiles.Load(CardFiles.Folder), matches: 100).Faults.ShouldBeEmpty();

    /// <summary>Cards may call each other without end or aim at nobody; the rules end that and say so. Nothing else may go wrong.</summary>
    [Fact]
    public void NoCardThatCanBeWrittenHarmsAMatch()
    {
        string[] expected = ["answers an endless chain", "Null target in DoRestrictHero()", "The match does not end"];
        for (var seed = 0; seed < 5; seed++)
            MatchReport
                .Of(new RandomCards(new RandomEntry(seed)).Write(300), matches: 20)
                .Faults.Where(fault => !expected.Any(fault.Contains))
                .ShouldBeEmpty($"cards {seed}");
    }
}
