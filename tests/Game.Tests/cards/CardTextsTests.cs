public class CardTextsTests
{
    /// <summary>The covering set uses every word that a card can have, and no texts.</summary>
    [Fact]
    public void AnyCardCanBeComparedWithItsText() =>
        CardTexts.Check(Path.Combine(AppContext.BaseDirectory, "cards", "covering")).ToList().ShouldNotBeEmpty();

    [Theory]
    [InlineData(""" "type": "Buff", "turns": [1, 2], "text": "Each turn, deal this corner in damage." """, "it has no effects")]
    [InlineData(
        """ "type": "Buff", "turns": [1, 2], "each": { "Damage": "corner" }, "text": "Each turn, deal this corner in damage." """,
        "should say \"take this corner damage\""
    )]
    [InlineData(""" "type": "Hero", "effects": { "Heal": 2 }, "text": "Ability: Heal 2." """, "has no abilities")]
    public void ATextThatPromisesSomethingElseIsReported(string card, string mistake)
    {
        using var folder = new TempFolder();
        File.WriteAllText(Path.Combine(folder.FullName, "storm.json"), $$"""[{ "name": "Eyrie", {{card}} }]""");

        CardTexts.Check(folder.FullName).ShouldHaveSingleItem().ShouldContain(mistake);
    }
}
