public abstract class TallyServiceTests(bool usesBackend) : ServiceTest<TallyService>(usesBackend)
{
    [Fact]
    public void TotalsKeepAllTheirDigits()
    {
        const long TooLargeForADouble = (1L << 53) + 1;
        Add("gold", TooLargeForADouble).ShouldBe((TallyResult.Success, TooLargeForADouble));
        Add("gold", 2).ShouldBe((TallyResult.Success, TooLargeForADouble + 2));
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void ARefusalIsAResultAndLogsNoError()
    {
        Add("gold", -1).Result.ShouldBe(TallyResult.BelowZero);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void TheServerIsNotifiedOfChanges()
    {
        Add("gold", 1);
        Cluster.Step();
        Server.World.Get<ChangedTallies>().ShouldBe(["gold"]);
    }

    private (TallyResult Result, long Total) Add(string name, long amount) =>
        Call<(TallyResult, long)>(done => Service.Add(name, amount, (result, total) => done((result, total))));

    public sealed class Mock() : TallyServiceTests(usesBackend: false);

    public sealed class Network() : TallyServiceTests(usesBackend: true);
}
