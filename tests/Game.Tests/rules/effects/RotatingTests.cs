public class RotatingTests
{
    [Theory]
    [InlineData(
        """{ "RotateBuffs": 1, "buffRotationType": "Forwards" }""",
        "me hand[It] buffs[Ember Leaf] | play It -> Ember | me buffs[Ember@1 Leaf]"
    )]
    [InlineData(
        """{ "RotateBuffs": 1, "buffRotationType": "Forwards" }""",
        "me hand[It] buffs[Ember Leaf] | play It -> Leaf | me buffs[Ember] discard[It Leaf]"
    )]
    [InlineData(
        """{ "RotateBuffs": 2, "buffRotationType": "Backwards", "target": "Enemy" }""",
        "me hand[It]; foe buffs[Ember Ember@2 Ember@1] | play It | foe buffs[Ember Ember@1 Ember]"
    )]
    [InlineData(
        """{ "RotateBuffs": "all", "buffRotationType": "ToLastCorner", "element": "Fire" }""",
        "me hand[It] buffs[Ember Wall Ember@1] | play It | me buffs[Ember@2 Wall Ember@2]"
    )]
    [InlineData(
        """{ "RotateBuffs": 1, "buffRotationType": "ChosenDirection", "numSteps": 2 }""",
        "me hand[It] buffs[Ember@2] | play It -> Ember -> Backwards -> Backwards | me buffs[Ember]"
    )]
    [InlineData(
        """{ "RotateBuffs": 1, "buffRotationType": "ChosenDirection", "numSteps": 2 }""",
        "me hand[It] buffs[Ember@1] | play It -> Ember -> Backwards | me buffs[Ember]"
    )]
    [InlineData(
        """{ "RotateBuffs": 1, "buffRotationType": "Forwards", "numSteps": 2, "stepAmountOptional": true, "buffAmountOptional": true }""",
        "me hand[It] buffs[Ember] | play It -> Ember -> Forwards -> None | me buffs[Ember@1]"
    )]
    [InlineData("""{ "RestartBuffs": 1 }""", "me hand[It] buffs[Ember Ember@2 Wall@1] | play It -> Wall | me buffs[Ember Ember@2 Wall]")]
    [InlineData("""{ "RestartBuffs": "all" }""", "me hand[It] buffs[Ember Ember@2 Wall@1] | play It | me buffs[Ember Ember Wall]")]
    [InlineData("\"SwapBuffPositions\"", "me hand[It] buffs[Moss Leaf Ember] | play It -> Moss Ember | me buffs[Ember Leaf Moss]")]
    public void EffectsRotateBuffs(string it, string row) => Row.Check(row, it);

    [Fact]
    public void ABuffTurnsOnlyInItsLane() =>
        Row.Check(
            "me hand[It] | play It | me buffs[It]",
            """
            "type": "Buff", "corners": [{ "value": 2 }, { "value": 1 }],
              "effects": { "when": "WhenThisCardEntersPlay", "do": { "RotateBuffs": 1, "buffRotationType": "Forwards", "thisBuff": true } }
            """
        );

    [Fact]
    public void ABuffActsAtEachCornerThatItTurnsTo() =>
        Row.Check(
            "me hand[Twirl] buffs[It]; foe 20 | play Twirl | me buffs[It@3]; foe 13",
            """
            "type": "Buff", "corners": [{ "value": 9, "effects": { "Damage": "corner", "target": "Enemy" } }, { "value": 4, "effects": { "Damage": "corner", "target": "Enemy" } },
              { "value": 2, "effects": { "Damage": "corner", "target": "Enemy" } }, { "value": 1, "effects": { "Damage": "corner", "target": "Enemy" } }]
            """
        );

    [Theory]
    [InlineData("""{ "Dormancy": "Enemy" }""", "me hand[Slash]; foe 20 buffs[Wall] | play Slash | foe 16")]
    [InlineData("""{ "Dormancy": "Enemy", "rightMostOnly": true }""", "me hand[Slash]; foe 20 buffs[Wall Moss] | play Slash | foe 18")]
    [InlineData("""{ "BuffsDontRotate": "Enemy" }""", "me hand[]; foe buffs[Wall Ember] | foe turn | foe buffs[Wall Ember]")]
    [InlineData(
        """{ "BuffsDontRotate": "Enemy", "rightMostOnly": true }""",
        "me hand[]; foe buffs[Wall Wall] | foe turn | foe buffs[Wall@1 Wall]"
    )]
    public void BuffsAreHeld(string it, string row) =>
        Row.Check(
            row.Replace("me hand", "me buffs[It] hand", StringComparison.Ordinal),
            $$"""
            "type": "Buff", "effects": {{it}}
            """
        );

    [Theory]
    [InlineData("\"corners\": [{ \"value\": 1 }, { \"value\": 1 }]", "me buffs[It] | turn | me buffs[It]")]
    [InlineData("\"corners\": [{ \"value\": 1, \"smooth\": true }, { \"value\": 1 }]", "me buffs[It] | turn, turn | me buffs[It@1]")]
    [InlineData(
        "\"tags\": \"ClunkyCornersAutoRotate\", \"corners\": [{ \"value\": 1 }, { \"value\": 1 }]",
        "me buffs[It] | turn | me buffs[It@1]"
    )]
    [InlineData(
        "\"effects\": { \"when\": \"PreAutoRotate\", \"if\": { \"Health\": \"< 9\" }, \"do\": \"OverrideClunkyCornerAutoRotate\" }, \"corners\": [{ \"value\": 1 }, { \"value\": 1 }]",
        "me 8 buffs[It] | turn | me buffs[It@1]"
    )]
    public void SmoothCornersRotateAutomatically(string it, string row) => Row.Check(row, $"\"type\": \"Buff\", {it}");

    [Theory]
    [InlineData("me buffs[It]; foe 20 | use It | me buffs[It@1]; foe 17")]
    [InlineData("me buffs[It@1]; foe 20 | use It | me buffs[] discard[It]; foe 18")]
    public void AnAbilityMayCostACorner(string row) =>
        Row.Check(
            row,
            """
            "type": "Buff", "abilities": { "type": "Attack", "effects": [{ "Damage": "corner" }, "RotateClunkyBuff"] }, "corners": [{ "value": 3 }, { "value": 2 }]
            """
        );

    [Theory]
    [InlineData("me buffs[Wall It]; foe hand[Slash] | foe play Slash | me 30")]
    [InlineData("me buffs[It Wall]; foe hand[Slash] | foe play Slash | me 28")]
    public void ABuffMimicsItsLeftNeighbour(string row) =>
        Row.Check(
            row,
            """
            "type": "Buff", "tags": "MimicksCards", "effects": "MimickingMudlings"
            """
        );
}
