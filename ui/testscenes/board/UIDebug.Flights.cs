// The card flights. Each flies a card with a new runtime id.
public sealed partial class UIDebug
{
    private delegate void BoardFlight(int seat, int runtimeID, int assetID, Action<UICardAnim?>? done);

    public void DeckToHero_Him() => Fly(UIManager.PlayAnim_DeckToHero, Him, DefaultCard);

    public void DeckToHero_Me() => Fly(UIManager.PlayAnim_DeckToHero, Me, DefaultCard);

    public void DeckToDiscard_Him() => Fly(UIManager.PlayAnim_DeckToDiscard, Him, DefaultCard);

    public void DeckToDiscard_Me() => Fly(UIManager.PlayAnim_DeckToDiscard, Me, DefaultCard);

    public void DeckToDeck_Him() => Fly(UIManager.PlayAnim_DeckToDeck, Him, DefaultCard);

    public void DeckToDeck_Me() => Fly(UIManager.PlayAnim_DeckToDeck, Me, DefaultCard);

    public void DeckToBuffLane_Him() => FlyToLane(UIManager.PlayAnim_DeckToBuffLane, Him, DefaultCard);

    public void DeckToBuffLane_Me() => FlyToLane(UIManager.PlayAnim_DeckToBuffLane, Me, DefaultCard);

    public void DiscardToHero_Him() => Fly(UIManager.PlayAnim_DiscardToHero, Him, VessaCard);

    public void DiscardToHero_Me() => Fly(UIManager.PlayAnim_DiscardToHero, Me, VessaCard);

    public void DiscardToDeck_Him() => Fly(UIManager.PlayAnim_DiscardToDeck, Him, VessaCard);

    public void DiscardToDeck_Me() => Fly(UIManager.PlayAnim_DiscardToDeck, Me, VessaCard);

    public void DiscardToBuffLane_Him() => FlyToLane(UIManager.PlayAnim_DiscardToBuffLane, Him, DefaultCard);

    public void DiscardToBuffLane_Me() => FlyToLane(UIManager.PlayAnim_DiscardToBuffLane, Me, DefaultCard);

    public void HeroToDiscard_Him() => Fly(UIManager.PlayAnim_HeroToDiscard, Him, DefaultCard);

    public void HeroToDiscard_Me() => Fly(UIManager.PlayAnim_HeroToDiscard, Me, DefaultCard);

    public void HeroToDeck_Him() => Fly(UIManager.PlayAnim_HeroToDeck, Him, DefaultCard);

    public void HeroToDeck_Me() => Fly(UIManager.PlayAnim_HeroToDeck, Me, DefaultCard);

    public void DiscardToHand_Him() => DiscardToHand(Him);

    public void DiscardToHand_Me() => DiscardToHand(Me);

    public void OpponentHandToDeck() => Fly(UIManager.PlayAnim_OpponentHandToDeck, Him, DefaultCard);

    public void OpponentPlayItem() => Fly(UIManager.PlayAnim_OpponentHandToHero, Him, DefaultCard);

    public void OpponentPlayAction() => Fly(UIManager.PlayAnim_OpponentHandToDiscard, Him, ActionCard);

    public void OpponentPlayBuff()
    {
        var buff = AddRandomOpponentBuff();
        UIManager.PlayAnim_OpponentHandToBufflane(Him, buff.m_runtimeCardID, buff.m_assetID, done: null);
    }

    private UICardData AddRandomOpponentBuff()
    {
        var buff = new UICardData(NewRuntimeID(), OneOf(CommonBuff, OtherBuff));
        AddToLane(Him, buff.m_runtimeCardID, buff.m_assetID);
        return buff;
    }

    private void Fly(BoardFlight flight, int seat, int assetID) => flight(seat, NewRuntimeID(), assetID, done: null);

    private void FlyToLane(BoardFlight flight, int seat, int assetID)
    {
        var runtimeID = NewRuntimeID();
        AddToLaneAndScroll(seat, runtimeID, assetID);
        flight(seat, runtimeID, assetID, done: null);
    }

    private void DiscardToHand(int seat)
    {
        var runtimeID = NewRuntimeID();
        UIManager.AddCardToHand(seat, runtimeID, VessaCard);
        UIManager.PlayDealCardAnimFromDiscardPile(seat, runtimeID, VessaCard, AnimFinishedCallback);
    }
}
