public class CardTextsTests
{
    /// <summary>The covering set uses every word that a card can have, and no texts.</summary>
    [Fact]
    public void AnyCardCanBeComparedWithItsText() =>
        CardTexts.Check(Path.Combine(AppContext.BaseDirectory, "cards", "covering")).ToList().ShouldNotBeEmpty();

    [Fact]
    public void ATextWithoutEffectsIsReported()
    {
        using var folder = new TempFolder();
        var card = """[{ "name": "Eyrie", "type": "Buff", "turns": [1, 2], "text": "Each turn, deal this corner in damage." }]""";
        File.WriteAllText(Path.Combine(folder.FullName, "storm.json"), card);

        CardTexts.Check(folder.FullName).ShouldHaveSingleItem().ShouldContain("it has no effects");
    }
}
