using System.Globalization;

namespace Tarvel;

/// <summary>Shows the connection, the ping and the frame rate in the upper right corner of development builds.</summary>
public sealed class NetworkStatsOverlay : MonoSingleton<NetworkStatsOverlay>
{
    private readonly Label overlayOutput = new()
    {
        Size = 10,
        Alignment = TextAlignment.UpperRight,
        ReceivesPointer = false,
    };
    private SceneObject? overlayRoot;
    private float deltaTime;

    public bool showOverlay { get; private set; }

    public void CreateOverlay() =>
        overlayRoot = Object.Add(
            new SceneObject("NetworkStatsCanvas")
            {
                Components = [new Canvas { Order = 10000, ReferenceSize = new(1024, 968) }],
                Children = [new("Text") { Rect = Rects.At(1, 1, 512, 26, x: -4), Components = [overlayOutput] }],
            }
        );

    public void DestroyOverlay() => overlayRoot?.Destroy();

    protected override void OnCreated() => showOverlay = World.Application.IsDevelopmentBuild;

    protected override void OnStarted()
    {
        if (showOverlay)
            CreateOverlay();
    }

    protected override void OnUpdate()
    {
        if (!showOverlay || Clock.UnscaledStep <= 0)
            return;
        deltaTime += (Clock.UnscaledStep - deltaTime) * 0.1f;
        overlayOutput.Text = string.Create(CultureInfo.InvariantCulture, $"\u260D: {Connection()} FPS: {1 / deltaTime:0.}");
    }

    private string Connection()
    {
        // Reading Instance would create the factory.
        if (!NetworkClientFactory.IsInstantiated || !NetworkClientFactory.Instance.EngineNetworkingInited)
            return "Engine networking disabled";
        if (NetworkClientFactory.Instance.ActiveClient is not { IsConnected: true } client)
            return "Disconnected";
        var time = World.Get<NetworkTransport>().Wire.GetRoundTripTime(client.SocketId, client.ConnectionId);
        return $"Connected: {client.ConnectedHostname} Ping: {(time < 0 ? "Unknown" : $"{time}ms")}";
    }
}
