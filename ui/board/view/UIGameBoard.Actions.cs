using static UIDialogManager;

// The request for an action: a played card, an ability or the end of the turn. Exactly one of them answers it.
public partial class UIGameBoard
{
    private const int NoTimeout = -1;

    private Routine? timer;
    private AudioController? timerAudio;

    public override void RequestAction(int timeout, Action<Player.ActionType, int> response)
    {
        StopTurnTimer();
        // After a forfeit, which withdraws questions too, the match asks for no further action.
        if (isPaymentWithdrawn)
            Toasts.Show("Time ran out, so your combo was not played", "time");
        isPaymentWithdrawn = false;
        UIManager.EnablePassButton(IsInFront(CurrentPlayer));
        UIManager.SetCardDroppedOnBuffLaneCallback((_, cardID, _) => Answer(Player.ActionType.Play, cardID));
        EnableHeroDialog(UseAbility);
        EnablePassButtonClick(() => Answer(Player.ActionType.Draw, 0));
        UIManager.SetBufflaneCardClickedCallback((seat, cardID, assetID) => ShowBuff(seat, cardID, assetID, UseAbility));
        if (timeout != NoTimeout)
            timer = Run(UpdateTurnTimer(timeout));

        void UseAbility(int cardID, int index) => Answer(Player.ActionType.UseAbility1 + index, cardID);

        void Answer(Player.ActionType action, int cardID)
        {
            ClearCallbacks();
            lastPlayability = null;
            UpdateHand(CurrentPlayer, lastPlayability);
            response(action, cardID);
        }
    }

    public override void EnableHeroDialog(Action<int, int> callback) =>
        UIManager.SetHeroClickedCallback(
            (seat, cardID, assetID) =>
            {
                var player = PhysicalPlayerID(seat);
                var offersAbilities = player == CurrentPlayer && ShowHeroAbilites;
                List<UIHeroDialogData> entries =
                [
                    DialogEntry(cardID, assetID, offersAbilities ? heroes[player] : null),
                    .. items[player].Select(item => DialogEntry(item.ID, item.AssetID, offersAbilities ? item : null)),
                ];
                UIManager.ShowHeroDialog(seat, entries, StoreOf(heroes[player]), callback);
            }
        );

    /// <summary>Withdraws the request for an action: its fuse, its input slots and the pass button.</summary>
    public void ClearCallbacks()
    {
        StopTurnTimer();
        BoardInput.Instance.ClearActionSlots();
        UIManager.EnablePassButton(false);
    }

    public override void TriggerEmote(int playerID, int emoteID, float delay)
    {
        if (EmoteDatabase.Instance.TryGetEmoteById(emoteID, out var emote))
            UIManager.TriggerEmote(LogicalPlayerID(playerID), emote, delay);
    }

    /// <param name="abilitiesOf">Null offers no abilities.</param>
    private static UIHeroDialogData DialogEntry(int cardID, int assetID, IAbilityCard? abilitiesOf) =>
        new()
        {
            m_runtimeCardID = cardID,
            m_assetID = assetID,
            m_abilityList = abilitiesOf?.Abilities.ToList(),
        };

    private static List<UICardData?>? StoreOf(IAbilityCard? card) => card is null ? null : [.. card.Store.Select(UICardData.From)];

    private void ShowBuff(int seat, int cardID, int assetID, Action<int, int> useAbility)
    {
        var player = PhysicalPlayerID(seat);
        var buff = buffs[player].FirstOrDefault(buff => buff.ID == cardID);
        UIManager.ShowBuffDialog(seat, DialogEntry(cardID, assetID, player == CurrentPlayer ? buff : null), StoreOf(buff), useAbility);
    }

    /// <summary>Burns the fuse down in the last seconds. The match itself withdraws the request when the time is up.</summary>
    private IEnumerator<Wait?> UpdateTurnTimer(int time)
    {
        var fuseSeconds = Settings.visualTimerFrom;
        if (time > fuseSeconds)
            yield return Wait.Seconds(time - fuseSeconds);

        UIManager.ShowGameTimer(true);
        timerAudio = AudioManager.Instance.PlaySound2D("TurnTimerCountdown", 1);
        for (float remaining = Math.Min(time, fuseSeconds); remaining > 0; remaining -= Clock.Step)
        {
            var isCovered = UIManager.GetDialogManager()?.IsDialogOpen(~DialogFlag.CardInPlayDialog) ?? false;
            UIManager.SetGameTimer(
                LogicalPlayerID(CurrentPlayer),
                remaining / fuseSeconds,
                numRestrictedActions[CurrentPlayer],
                numUnRestrictedActions[CurrentPlayer],
                isCovered ? UITimer.TimerPosition.Top : UITimer.TimerPosition.Centre
            );
            yield return null;
        }

        UIManager.ExpireGameTimer();
        timerAudio = null;
    }

    private void StopTurnTimer()
    {
        if (timer is null)
            return;

        timer.Stop();
        timer = null;
        if (timerAudio != null)
            timerAudio.Object.IsActive = false;
        timerAudio = null;
        UIManager.StopGameTimer();
        ShowActions(numRestrictedActions[CurrentPlayer], numUnRestrictedActions[CurrentPlayer], normalisedTime: 1);
    }
}
