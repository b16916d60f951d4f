using Microsoft.Data.Sqlite;

public sealed class DocStoreTests : StorageTest
{
    private static DocStoreDatabase Db => DocStoreProvider.Instance.GetOrCreateDatabase("scores", Declare);

    private static DocStoreTable<Score> Scores => Db.Table<Score>("Score");

    [Theory]
    [InlineData("profile", 3985541545)]
    [InlineData("puid", 3452384)]
    [InlineData("displayname", 1715102285)]
    public void AGroupKeepsItsAddress(string group, uint address) => DocStoreProvider.AddressOf(group).ShouldBe(address);

    [Fact]
    public void RecordsSurviveARestartUntilTheStateIsCleared()
    {
        var score = new Score
        {
            board = "'; DROP TABLE Score; --",
            player = 7,
            time = long.MaxValue,
            rating = 0.1,
            isFinal = true,
            source = DisplayNameExternalSource.GAME_CENTER,
        };
        Scores.Insert(score).ShouldBeTrue();

        Restart();
        Scores.Get(score.board, 7).ShouldBe(score);

        DocStoreProvider.Instance.ClearState("scores");
        Scores.All().ShouldBeEmpty();
    }

    [Fact]
    public void ATakenKeyOrUniqueValueIsRefusedAndCostsNoOtherRecord()
    {
        Scores.Insert(new Score { player = 1, name = "Ada" });
        Scores.Insert(new Score { player = 2, name = "Bo" });

        Scores.Insert(new Score { player = 1, name = "Cy" }).ShouldBeFalse();
        Scores.Replace(new Score { player = 2, name = "Ada" }).ShouldBeFalse();
        Scores.Replace(new Score { player = 2, name = "Cy" }).ShouldBeTrue();

        Scores.All().Select(score => score.name).ShouldBe(["Ada", "Cy"]);
    }

    [Fact]
    public void QueriesFilterOrderCountAndDelete()
    {
        for (var player = 5; player > 0; player--)
            Scores.Insert(new Score { player = player, isFinal = player % 2 == 1 });

        Scores.Where(("isFinal", true), ("name", null)).Select(score => score.player).ShouldBe([1, 3, 5]);
        Scores.Select("WHERE player < $1 ORDER BY player DESC LIMIT $2", 5, 2).Select(score => score.player).ShouldBe([4, 3]);
        Scores.Delete("", 1).ShouldBeTrue();
        Scores.Delete("", 1).ShouldBeFalse();
        Scores.DeleteAll("WHERE player > $1", 3).ShouldBe(2);
        Scores.Count().ShouldBe(2);
    }

    [Fact]
    public void ATransactionThatFillsTheDiskWritesNothing()
    {
        Db.SimulateFullDisk(true);

        Should.Throw<SqliteException>(() =>
            Db.InTransaction(() =>
            {
                Scores.Insert(new Score { player = 1 });
                Scores.Insert(new Score { player = 2, name = new string('x', 100_000) });
            })
        );

        Scores.Count().ShouldBe(0);
    }

    [Fact]
    public void ATableGainsTheFieldsThatItsRecordsGained()
    {
        DocStoreProvider
            .Instance.GetOrCreateDatabase(
                "scores",
                schema => schema.EnsureTable<OldScore>("Score", nameof(Score.board), nameof(Score.player))
            )
            .Table<OldScore>("Score")
            .Insert(new OldScore { player = 7 });

        Restart();

        Scores.Where(("isFinal", false)).ShouldBe([new Score { player = 7 }]);
        Scores.Replace(new Score { player = 7, name = "Ada" }).ShouldBeTrue();
        Restart();
        Scores.Get("", 7)!.name.ShouldBe("Ada");
    }

    [Fact]
    public void OnlyTheOwnerCanReadTheFiles()
    {
        if (OperatingSystem.IsWindows())
            return;
        const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Scores.Insert(new Score());
        var folder = Path.Combine(World.Application.PersistentFolder!, "databases");
        Directory.GetFiles(folder).ShouldAllBe(static file => new FileInfo(file).UnixFileMode == OwnerOnly);
        foreach (var file in Directory.GetFiles(folder))
            File.SetUnixFileMode(file, OwnerOnly | UnixFileMode.OtherRead);

        Restart();

        Scores.Count().ShouldBe(1);
        Directory.GetFiles(folder).ShouldAllBe(static file => new FileInfo(file).UnixFileMode == OwnerOnly);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(100, true)]
    [InlineData(-4096, true)]
    public void ADamagedDatabaseIsNamedBeforeItIsUsed(int damagedAt, bool isDamaged)
    {
        Db.InTransaction(() =>
        {
            for (var player = 0; player < 500; player++)
                Scores.Insert(new Score { player = player, name = $"Player {player}" });
        });
        Restart();
        var path = Directory.GetFiles(Path.Combine(World.Application.PersistentFolder!, "databases"), "*.db").Single();
        var bytes = File.ReadAllBytes(path);
        if (damagedAt != 0)
            bytes.AsSpan(damagedAt < 0 ? bytes.Length + damagedAt : damagedAt, 64).Fill(0x5A);
        File.WriteAllBytes(path, bytes);

        DatabaseCheck.Run(World.Application).ShouldBe(!isDamaged);

        World.Application.ExitCode.ShouldBe(isDamaged ? 1 : 0);
        Errors.Count(error => error.Contains(path)).ShouldBe(isDamaged ? 1 : 0);
    }

    private static void Declare(DocStoreSchema schema)
    {
        schema.EnsureTable<Score>("Score", nameof(Score.board), nameof(Score.player));
        schema.EnsureIndex("Score", isUnique: true, nameof(Score.name));
    }

    private sealed record Score
    {
        public string board = "";
        public int player;
        public string? name;
        public long time;
        public double rating;
        public bool isFinal;
        public DisplayNameExternalSource source;
        public string comment = "none";
    }

    private sealed record OldScore
    {
        public string board = "";
        public int player;
    }
}
