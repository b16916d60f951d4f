public class DeckSearchTests
{
    [Fact]
    public void TheSearchFindsTheStrongCards()
    {
        string[] entries =
        [
            """{ "id": 1, "name": "Hero", "type": "Hero", "health": 25, "stats": ["Fire", "Earth", "Water"], "abilities": { "effects": { "Heal": 1 } } }""",
            .. Enumerable
                .Range(2, 5)
                .Select(static id =>
                    $$"""{ "id": {{id}}, "name": "Combo {{id}}", "type": "ComboAtt", "cost": ["Any", "Any"], "effects": { "Damage": 4 } }"""
                ),
            .. Enumerable.Range(11, 20).Select(static id => Attack(id, damage: 1)),
            .. Enumerable.Range(31, 10).Select(static id => Attack(id, damage: 5)),
        ];
        var cards = CardFiles.Parse($"[{string.Join(',', entries)}]", "search", out var problems).ToArray();
        problems.ShouldBeEmpty();
        var rival = new DeckAsset
        {
            Id = "Rival",
            hero = cards[0],
            cards = [.. cards.Where(static card => card.IsAction)],
        };

        var (deck, wins) = DeckSearch.Of(new CardsAsset([], cards), [rival], matches: 1000).Found.ShouldHaveSingleItem();

        deck.Distinct().Count(static card => card.id > 30).ShouldBeGreaterThan(8);
        wins.ShouldBeGreaterThan(0.7);

        static string Attack(int id, int damage) =>
            $$"""{ "id": {{id}}, "name": "Attack {{id}}", "type": "Attack", "element": "Unaligned", "effects": { "Damage": {{damage}} } }""";
    }
}
