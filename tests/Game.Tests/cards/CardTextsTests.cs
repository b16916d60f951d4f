public class CardTextsTests
{
    /// <summary>The covering set uses every word that a card can have, and no texts.</summary>
    [Fact]
    public void AnyCardCanBeComparedWithItsText() =>
        CardTexts.Check(Path.Combine(AppContext.BaseDirectory, "cards", "covering")).ToList().ShouldNotBeEmpty();
}
