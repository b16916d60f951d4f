public sealed class DeckNamesTests
{
    [Theory]
    [InlineData("Deck", 2, "Deck3")]
    [InlineData("Sixteen letters!", 0, "Sixteen letters1")]
    [InlineData("Sixteen letters!", 9, "Sixteen letter10")]
    [InlineData("Fourteen chars😀", 0, "Fourteen chars1")]
    public void ACopyGetsTheFirstFreeNumber(string name, int earlierCopies, string expected)
    {
        List<string> taken = [name];
        for (var i = 0; i <= earlierCopies; i++)
            taken.Add(DeckNames.GenerateDuplicatedDeckFileName(name, taken));

        taken[^1].ShouldBe(expected);
    }
}
