/// <summary>
/// Checks that referral and scan rewards granted on the server reach the player's screens, with the
/// contents that the popups promise. The tests call TributeServer directly, wait for the client to
/// follow and then read the visible text. A reward earned during a match is held back until the
/// match is over.
/// </summary>
public class TributeScreenTests : StoreTest
{
    [Fact]
    public void EachReferralTierPaysWhatItsPopupPromises()
    {
        Shell.Open<ClientReferralStatusUI>();
        var promisedPacks = 0;
        foreach (var (index, tier) in ReferralRewards.All.Index())
        {
            Reward[] paid = [];
            // Handlers from earlier tiers stay subscribed, but each one captured the variable of
            // its own pass, so the array checked here is the one that this tier's handler wrote.
            Player.Half<TributeClient>().onNotifyBoosterRewards += (_, rewards) => paid = rewards;
            while (Player.Half<TributeClient>().ReferralPoints < tier.RequiredPoints)
            {
                // Nothing may be paid while the points are still below the tier's requirement.
                paid.ShouldBeEmpty();
                Player.DoOnServer<TributeServer>(static tribute => tribute.OnReferral());
                Shell.Wait(0.1);
            }
            Shell.Wait(0.6);

            Shell.Shows(tier.RewardSentence).ShouldBeTrue();
            promisedPacks += tier.BoosterPacks;
            // The credit adds up over the tiers, so it is compared with the running sum.
            Player.Credit("booster").ShouldBe(promisedPacks);
            paid.Count(static reward => reward.rewardType is AvatarIcon).ShouldBe(1);
            paid.Any(static reward => reward.rewardType is CardBack).ShouldBe(tier.RewardSentence.Contains("Cardback"));
            paid.Any(static reward => reward.rewardType is Playmat).ShouldBe(tier.RewardSentence.Contains("Playmat"));
            Shell.Type(Key.Escape);
            Shell.World.FindAll<Label>().Count(static label => label is { IsLive: true, Text: "Unlocked" }).ShouldBe(index + 1);
        }
    }

    [Fact]
    public void ARewardThatIsEarnedDuringAMatchIsAnnouncedInTheMenus()
    {
        Player.GiveDeck(PlayerMatchExt.DefaultDeckId);
        Shell.StartPractice();
        Shell.WaitForBoard();

        Player.DoOnServer<TributeServer>(static tribute =>
        {
            // Exactly enough referrals for the first tier, so its name is the one to expect after
            // the match.
            for (var friend = 0; friend < ReferralRewards.All[0].RequiredPoints; friend++)
                tribute.OnReferral();
        });
        Shell.Wait(1);
        Shell.CurrentSequence.ShouldBeNull();

        Shell.Forfeit();
        Shell.WaitForMatchEnd();
        Shell.ClickThroughSequences().ShouldContain(ReferralRewards.All[0].Name);
    }

    [Fact]
    public void TheFirstScanIsExplainedAndTheScreenFollowsIt()
    {
        Shell.Open<ClientTributeStatusUI>();
        Shell.Shows("[ across 0 cards ]").ShouldBeTrue();

        Player.DoOnServer<TributeServer>(static tribute => tribute.OnTributeNewlyClaimed(cardId: 1, scanCount: 1));
        Shell.Wait(0.6);
        Shell.Shows("[ across 1 card ]").ShouldBeTrue();
        foreach (var page in (string[])["Booster Cards 1", "Booster Cards 2", "Booster Cards 3"])
        {
            Shell.Shows(page).ShouldBeTrue();
            Shell.Type(Key.Return);
            Shell.Wait(0.6);
        }
        Shell.Press("More Info");
        Shell.WaitFor<ClientReferralStatusUI>();
        Shell.Wait(0.6);
        Shell.Shows("You earned a <color=#fff>Booster Pack</color>!").ShouldBeTrue();
    }
}
