public class CardTextsTests
{
    /// <summary>The covering set uses every word that a card can have, and no texts.</summary>
    [Fact]
    public void AnyCardCanBeComparedWithItsText() =>
        CardTexts.Check(Path.Combine(AppContext.BaseDirectory, "cards", "covering")).ToList().ShouldNotBeEmpty();

    [Theory]
    [InlineData("your enemy has less than 10 health", """ "Health": "< 10", "who": "Target" """)]
    [InlineData("your enemy has a buff in play", """ "BuffsInPlay": "> 0", "who": "Target" """)]
    [InlineData("you have less than 3 cards in your hand", """ "HandSize": "< 3" """)]
    [InlineData("you have less than 3 cards in your hand", """ "HandSize": "> 2" """)]
    public void AConditionMayBeAboutEitherPlayer(string words, string condition)
    {
        using var folder = new TempFolder();
        var effects = $$"""{ "if": { {{condition}} }, "do": { "Damage": 6 }, "else": { "Damage": 4 } }""";
        var card =
            $$"""[{ "name": "Dive", "type": "Attack", "text": "Deal 4 damage. If {{words}}, deal 6 instead.", "effects": {{effects}} }]""";
        File.WriteAllText(Path.Combine(folder.FullName, "storm.json"), card);

        CardTexts.Check(folder.FullName).ShouldBeEmpty();
    }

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
