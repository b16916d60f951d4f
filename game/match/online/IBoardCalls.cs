using Events;

/// <summary>
/// The protocol between a server's seat and its player's board: each call's name, arguments and reply.
/// <see cref="ServerController"/> sends these calls and <see cref="BoardClient"/> implements them.
/// </summary>
public interface IBoardCalls
{
    void BeginGame(int playerID, GameConfig gameConfig, Action<bool> reply);

    void EndGame(Action<bool> reply);

    void Cancel();

    /// <param name="cards">The definitions of all cards of the match.</param>
    void OnFirstSync(List<SyncablePlayerState> state, List<int> cards, Action<bool> reply);

    void SetActivePlayer(int playerID, Action<bool> reply);

    void WaitForClients(Action<bool> reply);

    void SetState(List<SyncablePlayerState> state, Action<bool> reply);

    void UpdateState(List<SyncablePlayerState> state);

    void BeginActionPhase(Action<bool> reply);

    void SetRemainingActions(
        int restrictedActions,
        int unrestrictedActions,
        int count,
        List<PlayableStatus> playability,
        Action<bool> reply
    );

    void RequestAction(int timeout, Action<RequestActionResponse?> reply);

    void EndActionPhase(Action<bool> reply);

    void BeginThinking();

    void EndThinking();

    void SelectHero(SyncableCard card, Action<int> reply);

    void SelectCards(int playerID, CardSelectionRequest request, Action<SyncableSelection?> reply);

    void SelectComboPayment(
        SyncableCard card,
        List<ElementBits> cost,
        List<SyncableCard> cards,
        int numWildCards,
        Player.ComboFlags comboFlags,
        Action<ComboPaymentResult?> reply
    );

    void SelectElement(SyncableCard card, Action<Element> reply);

    void SelectCategory(int playerID, SyncableCard card, Action<CardCategory> reply);

    void SelectFamily(SyncableCard card, Action<CardFamily> reply);

    void SelectOption(CardSelectionRequest request, Action<int> reply);

    void SelectBuffs(BuffSelectionRequest request, Action<List<SyncableSelection>> reply);

    void MoveCards(MultiCardSelectionRequest request, Action<SyncableSelection?> reply);

    void ShowModalDialog(SyncableCard card, string title, string message, Action<bool> reply);

    void ShowDialog(string title, string message, Action<bool> reply);

    void ProcessEvents(List<SyncableEvent> events, Action<bool> reply);
}
