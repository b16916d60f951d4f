// The buff lanes. A card is found by its runtime id; for one that is not in the lane, setters do nothing.
public sealed partial class UIManager
{
    private const float MinScrollSeconds = 0.1f;
    private const float MaxScrollSeconds = 0.9f;

    public static UIBuffLane? GetBuffLane(int playerID) => RowOf(playerID)?.Lane;

    public static UICardInfo? GetBuffLaneCard(int playerID, int runtimeID, int assetID) =>
        GetBuffLane(playerID)?.ContainsCard(playerID, runtimeID);

    public static UICardInfo? GetBuffLaneCard(int playerID, int index) => GetAllBuffLaneCards(playerID)?[index];

    public static List<UICardInfo>? GetAllBuffLaneCards(int playerID) => GetBuffLane(playerID)?.GetCardsInLane();

    public static RectPlacement? GetBuffLaneCardAnchor(int playerID, int runtimeID, int assetID) =>
        GetBuffLane(playerID)?.GetCardTransform(runtimeID);

    /// <summary>Rebuilds the lane from as many cards as there are rotations.</summary>
    /// <param name="rotations">In degrees.</param>
    public static void SetBuffLane(int playerID, IReadOnlyList<UICardData> cards, IReadOnlyList<float> rotations)
    {
        if (GetBuffLane(playerID) is not { } lane)
            return;

        lane.ClearBuffLane();
        foreach (var (card, rotation) in cards.Zip(rotations))
            lane.AddCard(playerID, card.m_runtimeCardID, card.m_assetID)?.SetRotation(rotation);
    }

    public static void AddCardToBuffLane(int playerID, int runtimeID, int assetID) =>
        GetBuffLane(playerID)?.AddCard(playerID, runtimeID, assetID);

    /// <summary>Flies a card out of the lane and calls back when it has landed, or at once if it is not there.</summary>
    public static void RemoveCardFromBuffLane(int playerID, int runtimeID, int assetID, UICardLocationData destlocation, Action? callback)
    {
        if (GetBuffLane(playerID) is not { } lane)
            return;

        if (lane.m_helper.IsScrollAlreadyHappening())
            UIHelpers.UILogError(
                "RemoveCardFromBuffLane called while Auto scrolling is taking place... (This may visually break the card scrolling)"
            );
        if (lane.ContainsCard(playerID, runtimeID) is { } card)
        {
            card.RemoveBuffLaneCard(destlocation, callback);
            return;
        }

        UIHelpers.UILogError(
            $"ERROR: RemoveCardFromBuffLane: Card isn't in the bufflane: playerID: {playerID} runtimeID: {runtimeID} assetID: {assetID}"
        );
        callback?.Invoke();
    }

    public static void ForceRemoveCardFromBuffLane(int playerID, int runtimeID, int assetID) =>
        GetBuffLane(playerID)?.RemoveCard(runtimeID);

    public static void ClearBuffLane(int playerID) => GetBuffLane(playerID)?.ClearBuffLane();

    public static void ReplaceBufflaneCard(int playerID, int runtimeID1, int assetID1, int runtimeID2, int assetID2) =>
        GetBuffLane(playerID)?.ReplaceCard(playerID, runtimeID1, runtimeID2, assetID2);

    public static void SwapBufflaneCards(int playerID, int runtimeID1, int assetID1, int runtimeID2, int assetID2)
    {
        if (GetBuffLaneCard(playerID, runtimeID1, assetID1) is { } first && GetBuffLaneCard(playerID, runtimeID2, assetID2) is { } second)
            GetBuffLane(playerID)!.SwapCards(first, second);
    }

    /// <summary>Flies a card that lay under the lane card <paramref name="sourcelocation"/>. The lane card stays.</summary>
    public static void PlayBuffLaneToAnywhere(
        int playerID,
        int runtimeID,
        int assetID,
        UICardLocationData sourcelocation,
        UICardLocationData destlocation,
        Action? callback
    )
    {
        if (Instance is null)
            return;

        if (GetBuffLaneCard(sourcelocation.m_playerID, sourcelocation.m_runtimeID, sourcelocation.m_assetID) is null)
            callback?.Invoke();
        else
            UICardInfo.PlayBuffLaneToAnywhere(playerID, runtimeID, assetID, sourcelocation, destlocation, callback);
    }

    /// <summary>Marks a lane card as one that may be picked.</summary>
    public static void HightlightBuffLaneCard(int playerID, int runtimeID, int assetID, bool bHighlight) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.HighlightBuffCard(bHighlight);

    public static bool IsBuffLaneCardHighlighted(int playerID, int runtimeID, int assetID) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.IsBuffCardHighlighted() ?? false;

    public static void SetBuffLaneCardLimbo(int playerID, int runtimeID, int assetID, bool bLimbo) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.SetBuffCardLimboState(bLimbo);

    public static bool IsBuffLaneCardLimbo(int playerID, int runtimeID, int assetID) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.IsBuffCardInLimbo() ?? false;

    public static void SetBuffLaneCardActive(int playerID, int runtimeID, int assetID, bool bActive) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.SetBuffCardActiveState(bActive);

    public static bool IsBuffLaneCardActive(int playerID, int runtimeID, int assetID) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.IsBuffCardActive() ?? false;

    public static void SetBuffLaneCardDormant(int playerID, int runtimeID, int assetID, bool bDormant) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.SetBuffCardDormantState(bDormant);

    public static bool IsBuffLaneCardDormant(int playerID, int runtimeID, int assetID) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.IsBuffCardDormant() ?? false;

    public static void SetBuffLaneCardHasAbility(int playerID, int runtimeID, int assetID, bool hasability, bool isuseable) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.SetAttackDefendState(hasability, isuseable);

    public static void SetBuffLaneCardCardStore(int playerID, int runtimeID, int assetID, int numCardStoreCards) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.SetNumStoreCards(numCardStoreCards);

    public static int GetBuffLaneCardCardStore(int playerID, int runtimeID, int assetID) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.GetNumStoreCards() ?? 0;

    public static void SetBuffLaneCardRotation(int playerID, int runtimeID, int assetID, float zrot) =>
        GetBuffLane(playerID)?.SetRotation(runtimeID, zrot);

    public static void SetBuffLaneCardRotation(int playerID, int runtimeID, int assetID, float zrot, float time) =>
        GetBuffLane(playerID)?.SetRotation(runtimeID, zrot, time);

    public static void SetBuffLaneCardAlpha(int playerID, int runtimeID, int assetID, float alpha)
    {
        if (GetBuffLaneCard(playerID, runtimeID, assetID) is { } card)
            card.SetBuffCardAlpha(alpha);
        else if (Instance is not null)
            logger.LogWarning($"_SetBuffLaneCardAlpha, can't find bufflanecard: {UIHelpers.GetCardName(assetID)}");
    }

    public static void DoOpponentBuffInspectWobble(int playerID, int runtimeID, int assetID) =>
        GetBuffLaneCard(playerID, runtimeID, assetID)?.BuffWobble();

    public static void ClearBuffLaneHighlights(int playerID) => GetBuffLane(playerID)?.ClearAllHighlights();

    public static void ClearBuffLaneToggles(int playerID) => GetBuffLane(playerID)?.ClearAllToggles();

    public static void ScrollToBuffLaneCard(int playerID, int runtimeID, int assetID, float time) =>
        GetBuffLane(playerID)?.ScrollToCard(runtimeID, time);

    public static void ScrollToBuffLaneCardMid(int playerID, int runtimeID, int assetID, float time) =>
        GetBuffLane(playerID)?.ScrollToCardMidJustify(runtimeID, time);

    public static void ScrollToBuffLaneCardRightJustify(int playerID, int runtimeID, int assetID, float time) =>
        GetBuffLane(playerID)?.ScrollToCardRightJustify(runtimeID, time);

    /// <summary>Scrolls one frame from now, so that the card may still be added in this one.</summary>
    public static void ScrollToBuffLaneCardMid_Deferred(int playerID, int runtimeID, int assetID, float time)
    {
        Instance?.Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return null;
            ScrollToBuffLaneCardMid(playerID, runtimeID, assetID, time);
        }
    }

    /// <summary>The seconds that scrolling to a card should take, from 0.1 to 0.9.</summary>
    /// <param name="time">The time for scrolling from one end of the lane to the other.</param>
    public static float GetScrollToBuffLaneCardScaledTime(int playerID, int runtimeID, int assetID, float time) =>
        GetBuffLane(playerID) is { } lane ? Math.Clamp(lane.CalcScrollToCardTime(runtimeID, time), MinScrollSeconds, MaxScrollSeconds) : 0;
}
