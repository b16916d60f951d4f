public class GameObjectExtTests
{
    [Fact]
    public void AnObjectIsItsOwnParentAndChild()
    {
        SceneObject card = new("Card"),
            hand = new("Hand") { Children = [card] };
        (card.IsChildOf(card), card.IsChildOf(hand), hand.IsChildOf(card)).ShouldBe((true, true, false));
        (hand.FindChildGameObjectByName("Hand"), hand.FindChildGameObjectByName("Card")).ShouldBe((hand, card));
        hand.SetLayerRecursive(Layers.WaterBit);
        card.Layer.ShouldBe(Layers.WaterBit);
    }
}
