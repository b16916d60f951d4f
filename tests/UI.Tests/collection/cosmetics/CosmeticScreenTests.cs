using Tarvel.Infrastructure;

public sealed class CosmeticScreenTests : CollectionTest
{
    [Fact]
    public void ARefusedUnlockIsExplainedAndASuccessfulOneMovesTheItemUp()
    {
        Shell.StartAtMainMenu();
        ClientUIUnlockCardBacks.ShowForPlayer();
        var screen = Shell.WaitFor<ClientUIUnlockCardBacks>();
        Shell.Press("back-storm");

        Shell.Press("Unlock");
        Shell.WaitForDialog("Couldn't unlock Card Back");
        Shell.Dialog.Body.ShouldBe("Sorry, we couldn't unlock this Card Back because you don't have enough crafting currency.");
        Shell.Press("OK");
        Player.Give(Dust, 200);
        var labels = Shell.Find("back-storm").Object.GetAllInChildren<Label>();
        var shownCost = labels.Max(static label => int.TryParse(label.Text, out var number) ? number : 0);
        Shell.Press("Unlock");
        DismissRewardPopup();
        Player.Credit(Dust).ShouldBe(200 - shownCost);

        screen.Entries.Take(2).Select(static entry => entry.AssetConfig.PayoutId).ShouldBe(["back-opal", "back-storm"]);
        Shell.Shows("You have unlocked this Card Back.").ShouldBeTrue();
    }

    [Fact]
    public void ADeckStartsWithoutAChoiceAndCanGiveItsChoiceUp()
    {
        UserDeck deck = null!;
        Shell.StartAtMainMenu(player => deck = player.GiveDeck("Storm"));
        ClientUIUnlockPlaymats.ShowForPlayer();
        var screen = Shell.WaitFor<ClientUIUnlockPlaymats>();
        OpenDeckList();
        Shell.Press(deck.FrontFacingName);

        Shell.Press("Playmat");
        Shell.WaitFor<ClientUIUnlockPlaymats>();
        screen.Entries.ShouldAllBe(entry => !entry.IsChosen, "the player's own playmat was ticked on the visit before");
        Shell.Shows("Select a Playmat").ShouldBeTrue();
        Shell.Press("playmat-none");
        var select = Shell.Find("Select").Object;
        Shell.Server.IsFrozen = true;
        Shell.Press(select);
        Shell.Press(select);
        Shell.Server.IsFrozen = false;
        Shell.WaitFor<ClientSelectDeckUI>();
        Player.Half<DeckListClient>().GetDeckPlaymat(deck).ShouldNotBeNull("a double click chooses once");

        Shell.Press("Playmat");
        Shell.Press("Unselect");
        Shell.WaitFor<ClientSelectDeckUI>();
        Player.Half<DeckListClient>().GetDeckPlaymat(deck).ShouldBeNull();
    }

    [Fact]
    public void AHiddenItemIsListedOnceItHasBeenWon()
    {
        Shell.StartAtMainMenu();
        Shell.Open<ClientUIChooseAvatarIcon>();
        Shell.Shows("Recruiter").ShouldBeFalse();
        PressBack();
        Shell.WaitFor<ClientMainMenuUI>();

        Player.Give("avatar-recruiter");

        Shell.Open<ClientUIChooseAvatarIcon>();
        Shell.Press("avatar-recruiter");
        Shell.Shows("Recruiter").ShouldBeTrue();
    }

    [Theory]
    [InlineData("Card Backs", "back-storm", "back-tech")]
    [InlineData("Playmats", "playmat-storm", "playmat-tech")]
    [InlineData("Stamps", "stamp-anvil", "stamp-owl")]
    [InlineData("Avatars", "avatar-eagle", "avatar-tiger")]
    public void SelectingClearsOneMarkAndLeavingClearsTheRest(string family, string selected, string other)
    {
        Shell.StartAtMainMenu(player =>
        {
            player.Give(selected);
            player.Give(other);
        });
        Shell.Open<ClientCollectablesUI>();
        Shell.Press(family);

        Shell.Press(selected);
        Shell.Wait(0.2);
        (IsNew(selected), IsNew(other)).ShouldBe((false, true));
        PressBack();
        Shell.WaitFor<ClientCollectablesUI>();

        IsNew(other).ShouldBeFalse();
        Shell.Find(family).Object.Get<FrontEndImageButton>()!.unseenBadge.BadgeCount.ShouldBe(0);

        bool IsNew(string payoutId) =>
            Player.Half<NewItemTrackerClient>().HasNewItem(Player.Payout<RarityUnlockAsset>(payoutId).UnseenItemKey);
    }
}
