public sealed class ItemCardInfoTests : CollectionTest
{
    [Theory]
    [InlineData("Found an Item!", false, 1)]
    [InlineData("Unaligned Cards", false, 1)]
    [InlineData("About Items", true, 1)]
    [InlineData("About Items", false, 2)]
    public void AnExplanationShowsOnceUnlessThePlayerOwnsNoItem(string title, bool ownsItem, int expectedShowings)
    {
        Shell.StartAtMainMenu();
        Action explain = title switch
        {
            "Found an Item!" => ClientItemCardInfoOverlay.ShowFirstFoundItemCardPopup,
            "Unaligned Cards" => ClientItemCardInfoOverlay.ShowUnalignedCardPopup,
            _ => () => ClientItemCardInfoOverlay.ShowInspectItemCardPopup(ownsItem),
        };

        var showings = 0;
        for (var i = 0; i < 2; i++)
        {
            explain();
            Shell.Wait(1);
            if (!Shell.Shows(title))
                continue;
            showings++;
            Shell.Type(Key.Escape);
            Shell.Wait(0.5);
        }

        showings.ShouldBe(expectedShowings);
    }
}
