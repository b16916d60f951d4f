/// <summary>Receives the pointer on a seat's discard pile: a tap lists the pile, resting on it enlarges the top card.</summary>
public sealed class UIDiscardPile(int seat, UICardInfo topCard) : InspectableCard
{
    public override CardAsset? GetAsset() => topCard.IsLive ? topCard.Asset : null;

    protected override void OnClicked() => UIManager.OnDiscardPileClicked(seat);
}
