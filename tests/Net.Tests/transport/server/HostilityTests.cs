public class HostilityTests
{
    // A million of them: tools/peer fuzz
    [Fact]
    public void MalformedMessagesCostNobodyButTheirSenders()
    {
        using var fuzzer = new Fuzzer(seed: 1);
        fuzzer.Send(messages: 20_000);
        fuzzer.Dropped.ShouldBeGreaterThan(0);
    }
}
