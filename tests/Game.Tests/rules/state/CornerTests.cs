public class CornerTests
{
    private const string Signs = """ "type": "Buff", "corners": [{ "value": 2 }, { "value": "X" }, { "value": "empty" }, {}] """;

    [Theory]
    [InlineData(0, 2, true, false)]
    [InlineData(1, -1, false, true)] // an X corner is inactive and rotates by itself
    [InlineData(2, -1, true, false)]
    [InlineData(3, -1, true, false)]
    public void ACornerWithASymbolHasNoValue(int corner, int value, bool isValid, bool turnsByItself)
    {
        using var row = Row.Start($"me buffs[It@{corner}]", Signs);
        var buff = row.Me.state.m_BuffsInPlay[0];
        buff.GetCornerValueWithNull(row.Me, true).ShouldBe(value);
        buff.GetValue(row.Me, CardValueType.FromCorner, 7, true).ShouldBe(Math.Max(0, value));
        (buff.IsBuffValid, buff.ShouldAutoRotate).ShouldBe((isValid, turnsByItself));
    }

    [Fact]
    public void TurningPastTheLastCornerExpires()
    {
        using var row = Row.Start("me buffs[Ember@2 Moss]");
        var ember = row.Me.state.m_BuffsInPlay[0];
        var moss = row.Me.state.m_BuffsInPlay[1];
        ember.Rotate(BuffRotationType.Forwards).ShouldBeFalse();
        (ember.HasExpired(), ember.CornersRemaining, ember.AIValue, ember.GetValue(row.Me, CardValueType.FromCorner, 0, true)).ShouldBe(
            (true, -1, 0, 0)
        );
        (moss.Rotate(BuffRotationType.Forwards), moss.AutoRotate(), moss.HasExpired()).ShouldBe((false, false, false));
        ember.Restart();
        ember.Rotate(BuffRotationType.Backwards).ShouldBeFalse();
        ember.Rotation.ShouldBe((sbyte)0);
    }

    [Theory]
    [InlineData("me buffs[Wall Wall@1] | turn | me buffs[Wall@1] discard[Wall]")]
    [InlineData("me buffs[Ember] | turn | me buffs[Ember]")] // clunky corners stay
    public void BuffsRotateInTheirOwnersBuffPhase(string row) => Row.Check(row);
}
