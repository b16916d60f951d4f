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
        var connection = DescribeConnection(World, showsHost: true);
        overlayOutput.Text = string.Create(CultureInfo.InvariantCulture, $"\u260D: {connection} FPS: {1 / deltaTime:0.}");
    }

    /// <summary>Describes the state of the active client's connection, with its ping.</summary>
    internal static string DescribeConnection(World world, bool showsHost)
    {
        // Reading Instance would create the factory.
        if (!NetworkClientFactory.IsInstantiated || !NetworkClientFactory.Instance.EngineNetworkingInited)
            return "Engine networking disabled";
        if (NetworkClientFactory.Instance.ActiveClient is not { IsConnected: true } client)
            return "Disconnected";
        var milliseconds = world.Get<NetworkTransport>().Wire.GetRoundTripTime(client.SocketId, client.ConnectionId);
        var ping = milliseconds < 0 ? "Unknown" : $"{milliseconds}ms";
        return showsHost ? $"Connected: {client.ConnectedHostname} Ping: {ping}" : $"Connected - Ping: {ping}";
    }
}
