public class JudgementTests
{
    private const string Shield =
        """ "type": "Buff", "ai": { "value": 10, "capValueWithHealth": true, "offence": 1, "flags": ["Immunity"] }, "corners": [{ "aiValue": 10 }, { "value": "X" }] """;

    [Fact]
    public void BuffsAreScoredByTheirRemainingEffects()
    {
        using var row = Row.Start("me 30 buffs[It] discard[Slash Salve]", Shield);
        var state = row.Me.state;
        var buff = row.Me.state.m_BuffsInPlay[0];
        foreach (var card in state.m_DiscardPile)
            buff.StoreCard(card, row.Me);
        state.CalcAIBuffValue(null, false, false, null, false).ShouldBe(7); // 5 health are missing, and two cards lie under it
        row.Board.m_AIProfile = new AIProfile { m_BuffRemovalPower_Offence = 1 };
        state.CalcAIBuffValue(null, true, false, null, false).ShouldBe(3.5f);
        state.CalcAIBuffValue(buff, false, false, null, false).ShouldBe(0);
        state.CalcAIBuffValue(null, false, false, [buff], true).ShouldBe(2.5f);

        var isImmune = false;
        state.CalcAIDamageReductionModifier(null, ref isImmune);
        isImmune.ShouldBeTrue();
        state.ModifyBuffCornerRotations(1);
        isImmune = false;
        state.CalcAIDamageReductionModifier(null, ref isImmune);
        isImmune.ShouldBeFalse(); // an X keeps nothing away
    }

    [Fact]
    public void TheSmallestRemovalLimitAppliesAndCountsEarlierRemovals()
    {
        using var row = Row.Start("me buffs[Ember Moss]");
        var state = row.Me.state;
        state.m_TurnInfo.m_BuffsRemovedThisTurn.Add(state.m_BuffsInPlay[0]);
        state.SetBuffRemoveReturnLimit(Element.Mountain_Fire, 2);
        state.m_BuffsRemovedOrReturnedLimit[Element.Mountain_Fire].ShouldBe(1);
        state.SetBuffRemoveReturnLimit(Element.Tech_Time, 1);
        state.m_BuffsRemovedOrReturnedLimit.ShouldBe(new Dictionary<Element, int> { [Element.Mountain_Fire] = 0, [Element.Tech_Time] = 1 });
    }
}
