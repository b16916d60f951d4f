using Tarvel.Infrastructure;

public sealed class NearbyListTests : SocialScreenTest
{
    public NearbyListTests()
        : this(FreePorts.Find(1)) { }

    private NearbyListTests(int port)
        : base(_ => ClientNetworkConfig.Instance.discoveryListenPort = port) { }

    [Fact]
    public void ANearbyPlayerLeavesTheListWhenBlocked()
    {
        Shell.WaitUntil(() => Ada.Half<NearbyPlayersClient>().NearbyPlayersVerified.Count == 1);
        OpenPanel();
        ShowList(SocialFilter.Nearby);
        Shell.Press(BobName);

        Shell.Press("Block");
        Shell.Press("Block Player");

        Shell.WaitUntil(() => Shell.Shows("Nobody nearby"));
    }
}
