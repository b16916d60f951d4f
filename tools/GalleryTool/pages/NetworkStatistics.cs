namespace Gallery;

/// <summary>The line in the corner that developers see, over a connection of 42 milliseconds.</summary>
internal sealed class NetworkStatistics : Page
{
    private const int Port = 9000;

    public override SceneObject Build() =>
        new("Table")
        {
            Components =
            [
                new Image(UISprites["table"]),
                new ExtraRoot(new("Statistics") { Components = [new NetworkStatsOverlay()] }),
                new Connection(),
            ],
        };

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(1);
        visitor.TakePicture();
    }

    /// <summary>Server and player in one world.</summary>
    private sealed class Connection : Component
    {
        private readonly MemoryTransport wire = new() { Delay = 0.021 };

        protected override void OnStarted()
        {
            World.Get<NetworkTransport>().Wire = wire;
            var client = World.AddClient(static () => []);
            World.AddServer(static () => [], Port);
            client.Connect("127.0.0.1", Port, static (_, _) => { });
        }

        protected override void OnLateUpdate() => wire.Step(Clock.Step);
    }
}
