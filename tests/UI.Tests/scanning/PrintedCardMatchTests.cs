using System.Numerics;
using Tarvel.Infrastructure;
using Tarvel.Vision;

/// <summary>Printed cards in matches that are played with the pointer.</summary>
public sealed class PrintedCardMatchTests : IDisposable
{
    private readonly TestShell shell = new();
    private UserDeck deck = null!;

    public PrintedCardMatchTests() => shell.StartAtMainMenu(player => deck = player.GiveDeck(PlayerMatchExt.DefaultDeckId));

    private CardLibraryClient Library => shell.Player.Half<CardLibraryClient>();

    public void Dispose() => shell.Dispose();

    [Fact]
    public void ACardTakenFromAnotherPlayerGainsALevelInAPlayedMatch()
    {
        var card = new TagRecord
        {
            vexilTagId = 77,
            cardId = deck.Hero.id,
            xp = ProgressionConfig.Instance.cardCurve.GetXPRangeForLevel(1) - 1,
            ownerUserId = "friend",
            ownerAccountId = "friend",
        };
        shell.Server.Do(() => TagRegistry.Open().Import(card));
        shell.StartScanning();
        shell.ShowCard(PlanePose.At(new Vector3(0, 0, 0.35f)), card.Tag);
        shell.WaitUntil(() => shell.Shows("Now yours"));
        shell.Restart();
        shell.Player.Get(static () => ScanCardUpsellUI.ShouldShow(careAboutScanButtonVisibility: false)).ShouldBeFalse();

        shell.StartPractice();
        shell.WaitForBoard();
        PlayToEnd();

        shell.ShownSequences.ShouldContain(nameof(ClientCardLevelUpUI));
        Library.GetPhysicalCardLevels(card.cardId).ShouldHaveSingleItem().level.ShouldBeGreaterThan(1);
    }

    [Fact]
    public void AMatchEndsNormallyWhenItsHeroIsClaimedByAnotherPlayer()
    {
        var heroId = CardsAsset.Instance.AllCards.First(card => card.IsHero && !Library.OwnsCard(card.id)).id;
        var tag = shell.Server.Get(() => TagRegistry.Open().IssueCard(heroId));
        Claim(shell.Player, tag);
        deck.TryRemoveCard(deck.Hero);
        deck.TryAddCard(CardsAsset.FindCard(heroId)!).ShouldBeTrue();
        shell.Player.Submit(deck);
        shell.StartPractice();
        shell.WaitForBoard();

        Claim(shell.Cluster.StartPlayer(shell.Server), tag);
        shell.Cluster.Advance(seconds: 8);
        shell.EndMatchAgainstAI(playerWins: true);
        PlayToEnd();

        shell.WaitFor<ClientMainMenuUI>();
        Library.OwnsCard(heroId).ShouldBeFalse();
    }

    private static void Claim(TestGameClient player, ulong tag) =>
        player.Call<CardScan>(done => player.Half<CardLibraryClient>().ClaimTag(tag, done)).IsNew.ShouldBeTrue();

    private void PlayToEnd()
    {
        var pointer = shell.World.Add(new SceneObject("Player")).Add(new PointerPlayer());
        shell.WaitForMatchEnd();
        pointer.IsEnabled = false;
        shell.ClickThroughSequences();
    }
}
