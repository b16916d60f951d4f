public class RemovingTests
{
    [Theory]
    [InlineData("""{ "RemoveBuffs": 2 }""", "me hand[It]; foe buffs[Moss Leaf] | play It | foe buffs[] discard[Leaf Moss]")]
    [InlineData("""{ "RemoveBuffs": 1 }""", "me hand[It]; foe buffs[Moss Leaf] | play It -> Leaf | foe buffs[Moss] discard[Leaf]")]
    [InlineData(
        """{ "RemoveBuffs": 1, "buffRemovalOptional": true }""",
        "me hand[It]; foe buffs[Moss] | play It -> none | foe buffs[Moss]"
    )]
    [InlineData(
        """{ "RemoveBuffs": 2, "buffAmountOptional": true }""",
        "me hand[It]; foe buffs[Moss Leaf] | play It -> none | foe buffs[Moss Leaf]"
    )]
    [InlineData("""{ "RemoveBuffs": 1, "cardType": "Combo" }""", "me hand[It]; foe buffs[Moss] | play It | foe buffs[Moss]")]
    [InlineData(
        """{ "RemoveBuffs": 2, "target": "AllOrAnyone" }""",
        "me hand[It] buffs[Leaf]; foe buffs[Moss Ember] | play It -> Leaf Ember | me buffs[] discard[It Leaf]; foe buffs[Moss] discard[Ember]"
    )]
    [InlineData("""{ "ReturnBuffs": 1 }""", "me hand[It]; foe buffs[Moss] | play It | foe buffs[] hand[Moss]")]
    [InlineData("""{ "ReturnBuffs": 9, "element": "Water" }""", "me hand[It]; foe buffs[Moss Leaf] | play It | foe buffs[Moss] hand[Leaf]")]
    [InlineData("""{ "RemoveItems": 1 }""", "me hand[It]; foe items[Ring Crown] | play It | foe items[Crown] discard[Ring]")]
    [InlineData(
        """{ "RemoveItems": 1, "includeSuperior": true }""",
        "me hand[It]; foe items[Ring Crown] | play It -> Crown | foe items[Ring] discard[Crown]"
    )]
    public void BuffsAndItemsLeavePlay(string it, string row) => Row.Check(row, it);

    [Theory]
    [InlineData(
        """{ "BuffsCannotBeRemoved": "AllOrAnyone" }""",
        "me hand[Strip]; foe buffs[Moss It Leaf] | play Strip | foe buffs[Moss Leaf]"
    )]
    [InlineData(
        """{ "BuffsCannotBeRemoved": "Others", "includeThisBuff": true }""",
        "me hand[Strip]; foe buffs[Moss It] | play Strip | foe buffs[Moss It]"
    )]
    [InlineData(
        """{ "BuffsCannotBeRemoved": "AllOrAnyone", "thisBuff": true }""",
        "me hand[Strip]; foe buffs[Moss It] | play Strip | foe buffs[It]"
    )]
    [InlineData(
        """{ "BuffsCannotBeRemoved": "AllOrAnyone", "buffsToLeft": 1 }""",
        "me hand[Strip]; foe buffs[Ember Moss It Leaf] | play Strip | foe buffs[Moss]"
    )]
    [InlineData(
        """{ "BuffsCannotBeRemoved": "AllOrAnyone", "element": "Fire", "maxAmount": 1 }""",
        "me hand[Strip]; foe buffs[Ember Ember It] | play Strip -> Ember It | foe buffs[Ember]"
    )]
    [InlineData("""{ "BuffsCannotBeReturned": "AllOrAnyone" }""", "me hand[Strip]; foe buffs[Moss It] | play Strip | foe buffs[]")]
    public void BuffsProtectEachOther(string it, string row) =>
        Row.Check(
            row,
            $$"""
            "type": "Buff", "effects": {{it}}
            """
        );

    [Theory]
    [InlineData(
        """{ "on": "ThisBuffAboutToBeRemoved", "do": { "MoveBuffsInPlayTo": 1, "moveTo": "Hand", "target": "Self" } }""",
        "me hand[Strip]; foe buffs[It Moss] | play Strip | foe hand[Moss] buffs[] discard[It]"
    )]
    [InlineData(
        """{ "on": "ThisBuffRemoved", "do": { "Damage": 3, "target": "Attacker" } }""",
        "me 20 hand[Strip]; foe buffs[It] | play Strip | me 17; foe discard[It]"
    )]
    [InlineData(
        """{ "on": { "BuffsRemoved": 2 }, "do": "MoveTriggeringCardToHand" }""",
        "me hand[Strip]; foe buffs[It Moss Moss] | play Strip | me hand[] discard[Strip]; foe hand[]"
    )]
    [InlineData(
        """{ "on": "ThisBuffLeavesPlay", "do": "MoveTriggeringCardToHand" }""",
        "me hand[Strip]; foe buffs[It] | play Strip | foe hand[It] discard[]"
    )]
    [InlineData(
        """{ "RemoveBuffs": 1, "adjacentBuff": true, "leftRight": "Right" }""",
        "me buffs[Moss It Leaf] | turn | me buffs[Moss It] discard[Leaf]"
    )]
    public void BuffsReactToTheirRemoval(string it, string row) =>
        Row.Check(
            row,
            $$"""
            "type": "Buff", "effects": {{it}}
            """
        );

    [Fact]
    public void ReturningLogsTheSameLineAsRemoving() =>
        Row.Check("me hand[It]; foe buffs[Moss] | play It | foe hand[Moss]", """{ "ReturnBuffs": 1 }""")
            .Lines.ShouldContain(static line => line.EndsWith("It : Remove buffs from Hero"));
}
