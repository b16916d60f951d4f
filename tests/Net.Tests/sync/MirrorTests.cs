public class MirrorTests
{
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 4)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void MirrorsThatJoinAtAnyTimeStayEqual(int seed)
    {
        var random = new Random(seed);
        using var network = new TestNetwork(() => [new Bag(isServer: true)], () => [new Bag(isServer: false)]);
        for (var frame = 0; frame < 400; frame++)
        {
            if (network.Clients.Count < 4 && random.Next(40) == 0) network.Join();
            foreach (var client in network.Clients)
                client.DoOnServer<Bag>(bag => { for (var left = random.Next(8); left > 0; left--) bag.Change(random); });
            network.Step();
            network.Errors.ShouldBeEmpty();
            foreach (var client in network.Clients)
            {
                client.Get<Bag>().Describe(withSecrets: true).ShouldBe(client.GetOnServer<Bag>().Describe(withSecrets: true), $"frame {frame}");
                foreach (var other in network.Clients)
                    if (other != client) client.See<Bag>(other).Describe(withSecrets: false).ShouldBe(other.GetOnServer<Bag>().Describe(withSecrets: false), $"frame {frame}");
            }
        }
    }
}
