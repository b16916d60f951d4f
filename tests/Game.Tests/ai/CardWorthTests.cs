public class CardWorthTests
{
    [Theory]
    [InlineData("""{ "Damage": 4 }""", 4, 0, 1, 0)]
    [InlineData("""[{ "Heal": 3 }, { "Damage": 1 }]""", 4, 0, 0.25, 0.75)]
    [InlineData("""{ "DrawCards": 2 }""", 5, 0, 0, 0)]
    [InlineData("""{ "RemoveBuffs": 1 }""", 0, 5, 0, 1)] // the thorn that it takes away would hurt in each of five rounds
    [InlineData(
        """ "type": "Buff", "corners": [{ "value": 2, "smooth": true, "effects": { "Damage": "corner", "target": "Target" } }, { "value": 3, "smooth": true, "effects": { "Damage": "corner", "target": "Target" } }] """,
        2,
        3,
        1,
        0
    )]
    [InlineData(
        """ "type": "Item", "stats": ["Any"], "weight": 1, "abilities": { "type": "Attack", "effects": { "Damage": 4 } } """,
        0,
        7.5,
        1,
        0
    )] // 4 instead of a card to draw
    public void ACardIsScoredByItsEffects(string it, float atOnce, float later, float offence, float defence)
    {
        using var row = Row.Start("me", it);
        var worth = row.It.Worth;
        worth.AtOnce.ShouldBe(atOnce, 0.01f);
        worth.Later.ShouldBe(later, 0.01f);
        worth.Offence.ShouldBe(offence, 0.01f);
        worth.Defence.ShouldBe(defence, 0.01f);
    }

    [Fact]
    public void ProfilesAreFoundByTheirNames()
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        AIProfiles.Instance.data.Select(static profile => profile.Name).ShouldBe(Enum.GetNames<AIProfiles.AIProfileIndex>());
        AIProfiles.Instance.GetProfile(MatchmakingAIType.LongQueueTime, 0.41f).Name.ShouldBe("LongQueue_Normal");
    }
}
