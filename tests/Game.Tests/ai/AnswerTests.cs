public class AnswerTests
{
    private const string Oath =
        """ "type": "Buff", "corners": [{ "value": 1, "aiValue": 8 }, { "value": 1, "aiValue": 5 }, { "value": 1, "aiValue": 3 }, { "value": 1, "aiValue": 1 }] """;

    /// <summary>Checks the AI's answer to each kind of question.</summary>
    [Theory]
    [InlineData("""{ "RemoveBuffs": 1 }""", "me hand[It]; foe buffs[Moss Leech]", "foe buffs[Moss]")]
    [InlineData("""{ "RemoveBuffs": 1, "target": "Self" }""", "me hand[It] buffs[Leech Moss]", "me buffs[Leech]")]
    [InlineData(
        """{ "RemoveBuffs": 1, "target": "AllOrAnyone" }""",
        "me hand[It] buffs[Leech Moss]; foe buffs[Leech]",
        "me buffs[Leech]; foe buffs[Leech]"
    )] // removal only looks at the first target
    [InlineData("""{ "ReturnBuffs": 1, "buffRemovalOptional": true }""", "me hand[It]; foe buffs[Moss Leech]", "foe buffs[Moss]")]
    [InlineData("""{ "MoveBuffsIntoPlay": 1, "moveFrom": "Hand" }""", "me hand[It Moss Leech]", "me hand[Moss] buffs[Leech]")]
    [InlineData("""{ "RemoveItems": 1 }""", "me hand[It]; foe items[Anvil Sling]", "foe items[Anvil]")]
    [InlineData("""{ "RemoveItems": 1, "target": "Self" }""", "me hand[It] items[Ring Anvil]", "me items[Ring]")]
    public void TheAIAnswersACardsQuestion(string effects, string before, string after)
    {
        using var row = Row.Start(before, effects);
        Answer(row);
        row.Play("play It");
        row.ShouldShow(after);
    }

    /// <summary>Scoring a buff that brings other buffs into play needs nested trials.</summary>
    [Fact]
    public void AnAnswerLeavesTheMatchAsItWas()
    {
        const string before = "me hand[It Moss Leech Fern]";
        using var row = Row.Start(
            before,
            """ "type": "Buff", "corners": [{}, {}], "effects": { "when": "WhenThisCardEntersPlay", "do": { "MoveBuffsIntoPlay": 1, "moveFrom": "Hand" } } """
        );
        using var current = row.Enter();
        row.Board.SeatRules = new AIRules();
        AIController._DoSelectCardsForMoveBuffIntoPlay(row.Me.state, [.. row.Me.state.m_Hand], null, 1);
        row.ShouldShow(before + " buffs[]");
    }

    [Theory]
    [InlineData("me hand[Blast Slash Flame Guard Salve]; foe 20", "me hand[Slash Salve]; foe 11")]
    [InlineData("me hand[Blast Slash Flame]; foe 20", "me hand[Blast Slash Flame]; foe 20")]
    public void AComboCostIsPaidExactly(string before, string after)
    {
        using var row = Row.Start(before);
        Answer(row);
        row.Play("play Blast");
        row.ShouldShow(after);
    }

    [Theory]
    [InlineData("hand[Slash] items[Ring] buffs[Leech Fern]", "hand[Slash] items[Ring] buffs[Leech]")] // a buff is inactive without its element
    [InlineData("hand[Slash] items[Anvil] buffs[Leech]", "hand[Slash] items[] buffs[Leech]")] // the hero has its element too
    [InlineData("hand[Gale Blast] items[Ring] buffs[Leech]", "hand[Gale] items[Ring] buffs[Leech]")] // a combo that cannot be paid
    [InlineData("hand[] items[] buffs[Leech]", "hand[] items[] buffs[]")]
    public void TheAIChoosesACardToLoseForAnEmptyDeck(string before, string after)
    {
        using var row = Row.Start($"me deck[] {before}");
        AIController.AIEmptyDeckChoice(row.Me.state, out var card, out var list);
        CardList[] zones = [row.Me.state.m_Hand, row.Me.state.m_Items, row.Me.state.m_BuffsInPlay];
        zones[list].Remove(row.Me.state.Find(card)!).ShouldBeTrue();
        row.ShouldShow($"me {after}");
    }

    [Theory]
    [InlineData("Either", true, CardSelectionType.RotateForwards, 1, 99, false, 5, 3)] // rotating it to its end removes all of its value
    [InlineData("Forward", true, CardSelectionType.RotateForwards, 1, 1, false, 0, 0)] // that would help its owner
    [InlineData("Forward", false, CardSelectionType.RotateForwards, 3, 1, false, 0, 0)]
    [InlineData("Either", false, CardSelectionType.RotateForwards, 1, 2, false, 2, 2)]
    [InlineData("Either", false, CardSelectionType.RotateBackwards, 0, 1, false, 0, 0)]
    [InlineData("Either", false, CardSelectionType.RotateBackwards, 2, 2, true, 5, 2)]
    [InlineData("BackwardToFirst", true, CardSelectionType.RotateBackwards, 3, 3, false, 0, 0)]
    [InlineData("BackwardToFirst", true, CardSelectionType.RotateBackwards, 3, 3, true, 4, 2)]
    public void RotatingABuffIsScoredByItsDirection(
        string direction,
        bool isRivals,
        CardSelectionType kind,
        int corner,
        int steps,
        bool isOptional,
        float score,
        int bestSteps
    )
    {
        using var row = Row.Start($"me buffs[It@{corner}]", Oath + $$""", "ai": { "rotation": "{{direction}}", "playValue": 0 } """);
        var buff = row.Me.state.m_BuffsInPlay[0];
        var request = new BuffSelectionRequest(buff, [0], 1, isOptional, isOptional, false, kind, steps);
        var best = 0;
        AIController.ScoreCardRotate(row.Me.state, kind, buff, request, isRivals, ref best).ShouldBe(score);
        (best, buff.Rotation).ShouldBe((bestSteps, (sbyte)corner));
    }

    /// <summary>Puts the board into a trial, in which the AI answers every question.</summary>
    private static void Answer(Row row)
    {
        row.Board.SeatRules = new AIRules();
        row.Board.IsAITestingCards = true;
    }
}
