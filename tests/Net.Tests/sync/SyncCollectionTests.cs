public class SyncCollectionTests
{
    private sealed class Profile(bool isServer) : NetworkBehaviour
    {
        public SyncDictionary<string, int> Currencies { get; } = new(isServer);

        public SyncSetString SeenItems { get; } = new(isServer);
    }

    [Fact]
    public void ValuesImportedFromJsonReachTheClient()
    {
        using var network = new TestNetwork(() => [new Profile(isServer: true)], () => [new Profile(isServer: false)]);
        var ada = network.Join();
        ada.DoOnServer<Profile>(profile =>
        {
            var saved = new SimpleJsonReader("""{"currencies":[{"k":"gold","v":5}],"seen":["lamp"]}""");
            saved.GetPropertyAsDictionary("currencies", profile.Currencies);
            saved.GetPropertyAsCollection("seen", profile.SeenItems);
            profile.Currencies.Increment("gold");
        });
        network.Step(2);
        ada.Get<Profile>().Currencies.ToArray().ShouldBe([new("gold", 6)]);
        ada.Get<Profile>().SeenItems.ToArray().ShouldBe(["lamp"]);
    }
}
