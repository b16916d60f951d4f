using static Tarvel.Infrastructure.TagClaimResult;

public abstract class TagRegistryServiceTests(bool usesBackend) : ServiceTest<TagRegistryService>(usesBackend)
{
    private static readonly TagHolder Ada = new("ada", "ada's account");
    private static readonly TagHolder Bob = new("bob", "bob's account");

    private TestProcess Host => (TestProcess?)Cluster.Backend ?? Server;

    [Fact]
    public void AnOrdinaryCardPassesWithItsExperienceToWhoeverScannedItLast()
    {
        var tag = Host.Get(static () => TagRegistry.Open().IssueCard(1001));
        tag.ShouldBeInRange(1ul, (1ul << 48) - 1);
        Claim(Ada, tag).Result.ShouldBe(Claimed);
        Claim(Ada, tag).Result.ShouldBe(AlreadyOwned);
        SaveExperience(Ada, tag, 70);
        SaveExperience(Ada, tag, 30);

        var claim = Claim(Bob, tag);
        SaveExperience(Ada, tag, 500);

        (claim.Result, claim.FormerOwner, claim.IsFirstScan).ShouldBe((Claimed, Ada, true));
        var record = GetTags(Bob)!.Claimed.ShouldHaveSingleItem();
        (record.Tag, record.cardId, record.xp).ShouldBe((tag, 1001, 70));
        GetTags(Ada)!.Claimed.ShouldBeEmpty();
        GetTags(Ada)!.Scanned.ShouldBeEmpty();
        Cluster.LogLines.ShouldAllBe(line => !line.Contains($"{tag}"));
    }

    [Fact]
    public void ATributeCardStaysWithItsFirstOwnerAndCountsEachPlayerOnce()
    {
        var tag = Host.Get(static () => TagRegistry.Open().IssueTribute("tribute-dread"));

        TagHolder[] scanners = [Ada, Bob, Bob, Ada];
        scanners.Select(player => Claim(player, tag).Result).ToArray().ShouldBe([Claimed, NewlyScanned, AlreadyScanned, AlreadyOwned]);

        GetTags(Ada with { AccountId = "linked" })!.Claimed.ShouldHaveSingleItem().scanCount.ShouldBe(2);
        var scanned = GetTags(Bob)!.Scanned.ShouldHaveSingleItem();
        (scanned.sku, scanned.ownerAccountId).ShouldBe(("tribute-dread", "linked"));
    }

    [Fact]
    public void APlayerWhoGuessesHasToWait()
    {
        var tag = Host.Get(static () => TagRegistry.Open().IssueCard(1001));
        foreach (var guess in (ulong[])[0, 1, 2, 1ul << 48, ulong.MaxValue])
            Claim(Ada, guess).Result.ShouldBe(UnknownTag);

        Claim(Ada, tag).Result.ShouldBe(TooManyAttempts);
        Claim(Bob, tag).Result.ShouldBe(Claimed);

        Cluster.Advance(seconds: 61);
        Claim(Ada, 3).Result.ShouldBe(UnknownTag);
        Claim(Ada, 4).Result.ShouldBe(TooManyAttempts);

        // The registry's date was wrong until now.
        Cluster.SkipTime(TimeSpan.FromDays(-365));
        Claim(Ada, tag).Result.ShouldBe(Claimed);
    }

    [Fact]
    public void AForeignCardThatReturnsLocksOutNoGenuineOne()
    {
        var tag = Host.Get(static () => TagRegistry.Open().IssueCard(1001));
        for (var i = 0; i < 2 * TagRegistry.FreeGuesses; i++)
        {
            Claim(Ada, 77).Result.ShouldBe(UnknownTag);
            Cluster.Advance(seconds: 1);
        }
        Claim(Ada, tag).Result.ShouldBe(Claimed);

        // Each further tag still counts.
        foreach (var guess in (ulong[])[1, 2, 3, 4])
            Claim(Ada, guess).Result.ShouldBe(UnknownTag);
        Claim(Ada, 5).Result.ShouldBe(TooManyAttempts);

        // Once the penalty is over, the same tags count again.
        Cluster.Advance(seconds: 301);
        foreach (var guess in (ulong[])[77, 1, 2, 3, 4])
            Claim(Ada, guess).Result.ShouldBe(UnknownTag);
        Claim(Ada, 5).Result.ShouldBe(TooManyAttempts);
    }

    [Fact]
    public void ARegistryThatCannotBeReadReportsFailure()
    {
        var file = Path.Combine(
            Host.World.Application.PersistentFolder!,
            "databases",
            $"{DocStoreProvider.AddressOf(TagRegistry.DatabaseGroup)}.db"
        );
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, new string('x', 4096));

        GetTags(Ada).ShouldBeNull();
        Claim(Ada, 1).Result.ShouldBe(Failed);
    }

    private TagClaim Claim(TagHolder player, ulong tag) => Call<TagClaim>(done => Service.ClaimTag(player, tag, done));

    private PlayerTags? GetTags(TagHolder player) => Call<PlayerTags?>(done => Service.GetTags(player, done));

    private void SaveExperience(TagHolder player, ulong tag, int xp) =>
        Call<bool>(done => Service.SaveExperience(player, [new TagExperience((long)tag, xp)], done)).ShouldBeTrue();

    public sealed class Mock() : TagRegistryServiceTests(usesBackend: false);

    public sealed class Network() : TagRegistryServiceTests(usesBackend: true);
}
