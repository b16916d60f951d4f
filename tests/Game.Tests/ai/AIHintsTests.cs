public class AIHintsTests
{
    [Theory]
    [InlineData("Flame Bat", AIFlags.None)]
    [InlineData("Quart", AIFlags.AdjustHeroAbilityValue)]
    [InlineData("Crystal Leech", AIFlags.Removal)]
    [InlineData("Undertow", AIFlags.None)]
    [InlineData("""{ "ReturnBuffs": 1, "target": "Self" }""", AIFlags.Return)]
    [InlineData("Marked Page", AIFlags.Draw)]
    [InlineData("Magma Worm", AIFlags.TempDOT)]
    [InlineData("Smart Bomb", AIFlags.TempDOTHigh)]
    [InlineData("Choir of Facets", AIFlags.AsEntersPlay)] // it removes buffs once, and is not a threat afterwards
    [InlineData("Straw Captain", AIFlags.TempDamageReduction | AIFlags.ReduceWeightForSecond | AIFlags.IgnoreForTriggerEffect)]
    [InlineData("Nervous Barrel", AIFlags.ZeroScoreForRemoval | AIFlags.UnrestrictedPlay | AIFlags.IgnoreForTriggerEffect)]
    [InlineData("""{ "RemoveBuffs": 1 }""", AIFlags.Removal | AIFlags.OnlyPlayAgainstBuffs)]
    [InlineData("""{ "RemoveBuffs": 1, "target": "Self" }""", AIFlags.None)]
    [InlineData("""{ "MoveCards": 1, "moveFrom": "Deck", "moveTo": "Hand", "cardCategory": "Item" }""", AIFlags.DrawItem)]
    [InlineData("""["ChooseTarget", { "Heal": 3, "target": "Recipient" }]""", AIFlags.HealAny)]
    [InlineData(""" "type": "Buff", "effects": { "IncreaseDamageDone": 1 } """, AIFlags.DamageIncrease)]
    [InlineData(""" "type": "Buff", "effects": { "CapIncomingDamage": 0 } """, AIFlags.Immunity | AIFlags.ReduceWeightForSecond)]
    [InlineData(""" "type": "Buff", "effects": { "IncreaseDamageDone": 1 }, "ai": { "flags": "MinSelfValue3" } """, AIFlags.MinSelfValue3)]
    public void FlagsFollowFromEffectsUnlessAuthored(string card, AIFlags flags)
    {
        using var row = Row.Start("me", card);
        row.It.m_AIFlags.ShouldBe(flags);
    }

    [Theory]
    [InlineData("Magma Worm", AIRotationDirection.Forward)]
    [InlineData("Slow Planet", AIRotationDirection.ForwardNotBack)]
    [InlineData("Harbour Turtle", AIRotationDirection.Backward)]
    [InlineData("Road Lantern", AIRotationDirection.Either)]
    [InlineData(""" "type": "Buff", "corners": [{}, { "abilities": { "effects": "DrawCards" } }] """, AIRotationDirection.ForwardAbility)]
    public void TheRotationDirectionFollowsFromEffectsUnlessAuthored(string card, AIRotationDirection direction)
    {
        using var row = Row.Start("me", card);
        row.It.m_AIRotationDirection.ShouldBe(direction);
    }

    [Theory]
    [InlineData("It@2 It")]
    [InlineData("It It@2")]
    public void TheAITurnsABuffThatHasACornerLeft(string lane)
    {
        using var row = Row.Start($"me buffs[{lane}]", "Magma Worm");
        using var current = row.Enter();
        var buffs = row.Me.state.m_BuffsInPlay;
        var request = new BuffSelectionRequest(buffs[0], [0], 1, false, false, false, CardSelectionType.RotateForwards, 1);
        request.SetCards([buffs]);
        for (var i = 0; i < 10; i++)
            AIController
                .DoSelectBuffs(row.Me.state, request, 0)
                .Single()
                .Cards.ShouldBe([buffs.First(static buff => buff.Rotation == 0).ID]);
    }
}
