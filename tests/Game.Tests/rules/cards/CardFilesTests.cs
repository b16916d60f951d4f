public class CardFilesTests
{
    [Fact]
    public void TheShippedCardSetIsValid()
    {
        var cards = CardFiles.Read(CardFiles.Folder, out var problems);
        problems.ShouldBeEmpty();
        cards.AllCards.Count.ShouldBeGreaterThan(0);
        cards.Count.ShouldBeGreaterThan(0);
    }

    [Fact]
    public void AnEntryReadsLikeTheCard()
    {
        var card = Read(
            """
            "type": "Buff", "element": "Fire", "tags": ["Unique", "Burn"],
            "corners": [{ "value": 3, "effects": [
                { "on": { "AttackReceived": "Others", "cardType": "Combo" }, "ifAny": [{ "Health": "< own" }, { "HandSize": "> 2", "who": "Enemy" }],
                  "do": [{ "Damage": "corner + 2", "target": "Attacker", "doNotTriggerEffects": true }, "CancelTrigger"] }] }, { "value": "X" }]
            """
        );
        card.order1.ShouldBe(Order.Mountain);
        card.m_CardBehaviour.m_Tags.ShouldBe(CardTags.Unique | CardTags.Burn);
        card.corners.Select(corner => corner.value).ShouldBe([3, CardAsset.Corner.ShowX]);

        var container = card.m_CardBehaviour.m_CornerInfo.m_Corners[0].m_CornerEffects.ShouldHaveSingleItem();
        var trigger = container.m_Trigger;
        (trigger.m_Type, trigger.Who, trigger.CardType).ShouldBe((TriggerType.AttackReceived, TargetType.Others, CardType.Combo));
        container.m_ConditionCheck.ShouldBe(ConditionCheck.Any);
        var health = container.m_Conditions[0];
        (health.Who, health.Comparitor, health.ComparesWithOwn).ShouldBe((TargetType.Self, ConditionComparitor.IsLessThan, true));
        var handSize = container.m_Conditions[1];
        (handSize.Who, handSize.Comparitor, handSize.Reference).ShouldBe((TargetType.Enemy, ConditionComparitor.IsGreaterThan, 2));

        var damage = container.m_Effects[0];
        (damage.m_Type, damage.m_BespokeEffectType, damage.DoNotTriggerEffects).ShouldBe((EffectType.Damage, BespokeEffectType.None, true));
        Enumerable
            .Range(0, 8)
            .Select(damage.Value)
            .ShouldBe([(sbyte)TargetType.Attacker, (sbyte)CardValueType.FromCorner, 0, (sbyte)Element.None, 2, 0, 1, 0]);
        container.m_Effects[1].m_Type.ShouldBe(EffectType.CancelTrigger);
    }

    [Theory]
    [InlineData("\"type\": \"Atack\"", "type: 'Atack' is none of Attack, Defend")]
    [InlineData("\"type\": \"Attack\", \"efects\": []", "efects: is not known here")]
    [InlineData("\"type\": \"Attack\", \"effects\": { \"Damge\": 4 }", "effects: 'Damge' is none of the words for EffectType")]
    [InlineData(
        "\"type\": \"Attack\", \"effects\": { \"Damage\": 4, \"target\": \"Enmy\" }",
        "Damage.target: 'Enmy' is none of None, Target, Enemy"
    )]
    [InlineData("\"type\": \"Attack\", \"effects\": { \"Damage\": 400 }", "Damage.damage: must lie between -128 and 127")]
    [InlineData(
        "\"type\": \"Attack\", \"effects\": { \"Damage\": 4, \"who\": \"Enemy\" }",
        "Damage.who: is not an argument of Damage; known are damage, target"
    )]
    [InlineData("\"type\": \"Attack\", \"effects\": { \"MoveCards\": 1, \"moveTo\": \"Hand\" }", "MoveCards.moveFrom: must be given")]
    [InlineData(
        "\"type\": \"Attack\", \"effects\": { \"if\": { \"Health\": \"few\" }, \"do\": { \"Damage\": 4 } }",
        "effects 1.Health.is: 'few' must be like \"< 10\""
    )]
    [InlineData(
        "\"type\": \"Attack\", \"effects\": { \"RestrictHero\": \"CannotAttack\", \"target\": \"Enemy\" }",
        "RestrictHero: acts only while its card stands in play"
    )]
    [InlineData("\"type\": \"Buff\", \"effects\": \"TriggerEffect\"", "TriggerEffect: would trigger itself without end")]
    [InlineData("\"type\": \"ComboAtt\", \"cost\": [\"Storm\", \"Air\"]", "cost: must name single elements before groups")]
    [InlineData("\"type\": \"Buff\", \"turns\": [1, 2, 3, 4, 5]", "corners: must be 4 at most")]
    [InlineData("\"type\": \"Buff\", \"turns\": [\"X\", 78]", "turns: must lie between 0 and 77")]
    [InlineData("\"type\": \"Buff\", \"stays\": [254]", "stays: must lie between 0 and 77")]
    [InlineData("\"type\": \"Attack\", \"element\": \"Storm\"", "element: must be a single element")]
    public void AWrongEntryIsRefusedWithPlaceAndReason(string entry, string expected)
    {
        CardFiles.Parse(
            $$"""
            [{ "id": 7, "name": "Sorry",
            {{entry}} }]
            """,
            "test.json",
            out var problems
        );
        problems
            .Select(problem => problem.ToString())
            .ShouldContain(problem => problem.StartsWith("test.json:") && problem.Contains(": Sorry, ") && problem.Contains(expected));
    }

    /// <summary>An update must not refuse the cards of a server. What is merely odd, tools/cards check reports.</summary>
    [Theory]
    [InlineData(""" "abilities": [{}, {}, {}] """)]
    [InlineData(""" "each": { "Heal": 1 } """)]
    [InlineData(""" "effects": { "if": { "Health": 9 }, "do": { "Heal": 2 }, "else": "DrawCards" } """)]
    [InlineData(""" "turns": [1], "each": { "on": "ThisBuffLeavesPlay", "do": { "Heal": 1 } } """)]
    public void AnOddCardIsStillRead(string entry) => Read($""" "type": "Buff", {entry} """);

    [Theory]
    [InlineData("[], { }", "Additional text")]
    [InlineData("[] // more cards\n { }", "Additional text")]
    [InlineData("{ }, { }", "is no list: write [")]
    public void CardsOutsideTheListAreReported(string json, string reason)
    {
        CardFiles.Parse(json, "test.json", out var problems);
        problems.ShouldHaveSingleItem().Reason.ShouldStartWith(reason);
    }

    [Fact]
    public void ASecondDeckOfTheSameNameIsReported()
    {
        using var folder = new TempFolder();
        var deckFolder = Directory.CreateDirectory(Path.Combine(folder.FullName, "decks")).FullName;
        File.WriteAllText(
            Path.Combine(folder.FullName, "heroes.json"),
            """[{ "id": 1, "name": "Ada", "type": "Hero", "health": 30, "stats": ["Fire", "Water", "Air"] }]"""
        );
        File.WriteAllText(Path.Combine(deckFolder, "a.json"), """[{ "name": "Storm", "hero": "Ada" }]""");
        File.WriteAllText(Path.Combine(deckFolder, "b.json"), """[{ "name": "Storm", "hero": "Ada" }]""");

        DeckRules.Check(CardFiles.Load(folder.FullName)).ShouldContain("Storm: 2 decks have this name, so only the first is found");
    }

    [Fact]
    public void TheLockFileOfAnEditorIsSkipped()
    {
        using var folder = new TempFolder();
        File.CreateSymbolicLink(Path.Combine(folder.FullName, ".#storm.json"), "ada@computer.1234"); // as Emacs does
        CardFiles.Load(folder.FullName).AllCards.ShouldBeEmpty();
    }

    [Fact]
    public void TheFirstDefinitionOfAnIdCountsAndLegendsAreNumberedInOrder()
    {
        CardAsset first = Card(1, "Pick one"),
            second = Card(2, "Pick two"),
            repeated = Card(1, "Pick three"),
            third = Card(3, "Pick one");
        var hero = new CardAsset
        {
            id = 9,
            frontFacingName = "Hero",
            type = CardAsset.Type.Hero,
        };
        var cards = new CardsAsset(
            [
                new DeckAsset
                {
                    Id = "deck",
                    hero = hero,
                    cards = [second, second, first],
                },
            ],
            [repeated, third]
        );

        cards.AllCards.ShouldBe([second, first, hero, third]);
        cards.TryGetDialogLegendIndex("Pick two", out var number).ShouldBeTrue();
        number.ShouldBe(1);
        cards.TryGetDialogLegendIndex("Pick three", out _).ShouldBeFalse();
        cards.TryGetDialogLegend(2, out var text).ShouldBeTrue();
        text.ShouldBe("Pick one");
        cards.TryGetDialogLegend(0, out _).ShouldBeFalse();

        static CardAsset Card(int id, string legend) =>
            new()
            {
                id = id,
                frontFacingName = $"Card {id}",
                type = CardAsset.Type.Attack,
                m_CardBehaviour = new CardBehaviour
                {
                    m_Effects =
                    [
                        new CardEffectContainer { m_Effects = [new CardEffect { m_Type = EffectType.Damage, m_UIDialogLegend = legend }] },
                    ],
                },
            };
    }

    private static CardAsset Read(string entry)
    {
        var card = CardFiles.Parse($$"""[{ "id": 7, "name": "Test", {{entry}} }]""", "test.json", out var problems).SingleOrDefault();
        problems.ShouldBeEmpty();
        return card!;
    }
}
