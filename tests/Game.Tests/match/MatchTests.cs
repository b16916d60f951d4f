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
}
