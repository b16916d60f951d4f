/// <summary>
/// A scope in which moves are played and then undone, however it ends. No events are sent, and the AI answers every question at
/// once.
/// </summary>
public readonly struct Trial : IDisposable
{
    private readonly Board board;
    private readonly int slot;
    private readonly int outerSlot;
    private readonly bool isInsideAnother;
    private readonly EventLog.PauseScope pause;

    /// <param name="slot">The backup slot: 0 for an action, 1 for a question. Only a question's trial may be nested, in
    /// an action's.</param>
    public Trial(Board board, int slot)
    {
        this.board = board;
        this.slot = slot;
        outerSlot = board.TrialSlot;
        isInsideAnother = board.IsAITestingCards;
        if (slot <= outerSlot)
            throw new InvalidOperationException($"Slot {slot} still holds what an outer trial will take back");
        board.BackupPlayerStatesAndCards(slot);
        board.TrialSlot = slot;
        pause = board.EventLog.Pause();
        board.IsAITestingCards = true;
    }

    /// <summary>Restores the state at the start of the trial, so that another move can be tried.</summary>
    public void Undo() => board.RestorePlayerStatesAndCards(slot);

    public void Dispose()
    {
        Undo();
        board.TrialSlot = outerSlot;
        board.IsAITestingCards = isInsideAnother;
        pause.Dispose();
    }
}
