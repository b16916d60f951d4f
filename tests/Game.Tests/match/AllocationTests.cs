public class AllocationTests
{
    /// <summary>The AI makes these calls for every card of every move that it tries.</summary>
    [Fact]
    public void IterationsAndChecksAllocateNothing()
    {
        using var row = Row.Start(
            "me 20 hand[Slash Flame Bolt Ring Blast Spark] buffs[Ember Wall Moss] items[Anvil]; foe 20 buffs[Wall Moss] items[Ring]"
        );
        row.Board.EventLog.KeepsEvents = false;
        row.Board.EventLog.Writer = null;
        row.Board.BackupPlayerStatesAndCards(0);
        Ask();
        Allocations
            .Measure(() =>
            {
                Ask();
            })
            .ShouldBe(0);

        void Ask()
        {
            foreach (var card in row.Me.state.m_Hand)
            {
                row.Me.state.CanPlayCard(card, null, false);
                row.Me.IsCardOptimal(card);
                var played = new SpecificEffectInfo(card, TriggerType.PlayedCard, 0) { m_TriggeringPlayer = row.Me };
                row.Board.ProcessAllPlayersCards(ref played, true);
                CardEffectProcessor.CalculateDamage(row.Foe, card, row.Me, 4, false, false, false, 0);
            }
            row.Me.NumCardsDrawable(true);
            row.Board.BackupPlayerStatesAndCards(0);
            row.Board.RestorePlayerStatesAndCards(0);
        }
    }
}
