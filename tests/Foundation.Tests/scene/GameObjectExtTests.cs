public class GameObjectExtTests
{
    private interface IMarked;

    private sealed class Marker : Component, IMarked;

    [Fact]
    public void SearchesGoUpFirstAndMaySkipTheObjectItself()
    {
        Marker[] markers = [new(), new(), new()];
        var icon = new SceneObject("Card icon") { Components = [markers[2]] };
        var card = new SceneObject("Card") { Components = [markers[1]], Children = [icon] };
        var slot = new SceneObject("Slot") { Children = [card] };
        var hand = new SceneObject("Hand") { Components = [markers[0]], Children = [slot] };

        card.GetComponentInParents<Marker>().ShouldBe(markers[1]);
        card.GetComponentInParents<Marker>(includeSelf: false).ShouldBe(markers[0]);
        slot.GetComponentInParentsOrChildren<Marker>(includeInactive: true).ShouldBe(markers[0]);
        icon.GetComponentsInParents<Marker>().ShouldBe([markers[2], markers[1], markers[0]]);
        card.GetInterfaceComponent<IMarked>().ShouldBe(markers[1]);
        card.GetInterfaceComponent<Marker>().ShouldBeNull();
        hand.FindChildTransformContaining("icon").ShouldBe(icon);
        icon.FirstChild().ShouldBeNull();
    }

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
