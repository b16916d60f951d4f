using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>A socket that connects, sends the real login of a numbered device, and then only answers pings.</summary>
internal sealed class RawLoginPeer : IDisposable
{
    private readonly RawUdpPeer peer;
    private byte[]? login;
    private double? lastUpdate;

    public RawLoginPeer(int number, string address, int port, RSA publicKey)
    {
        var writer = new NetworkWriter();
        writer.Write((byte)NetworkInternal.InternalMessageType.Login);
        TestGameClient
            .CreateLoginMessage(LoginCrowd.DeviceId(number), LoginCrowd.DeviceKey(number))
            .Write(writer, new ThirdPartyAuthData());
        login = LoginCrypto.Encrypt(publicKey, writer.AsSpan());
        peer = new RawUdpPeer(address, port);
        peer.Received += _ => IsAnswered = true;
    }

    public bool IsAnswered { get; private set; }

    public bool IsConnected => peer.IsConnected;

    public void Dispose() => peer.Dispose();

    public void BeginRankedSearch(double now)
    {
        const int CallNumber = 0;
        var writer = new NetworkWriter();
        writer.Write((byte)NetworkInternal.InternalMessageType.RPC);
        writer.Write(CallNumber);
        writer.Write(StringHash.Of(nameof(LobbyManagerServer.FormMatchmakingLobby)));
        Arguments.Of(MatchmakingType.Ranked, MatchmadeLobbyFormer.PlayersPerMatch).Write(writer);
        peer.Send(writer.AsSpan());
        Update(now);
    }

    public void Update(double now)
    {
        if (lastUpdate is null)
            peer.Connect();
        if (login is not null && peer.IsConnected)
        {
            peer.Send(login, RawUdpPeer.LoginChannel);
            login = null;
        }
        peer.Update(now - lastUpdate ?? 0);
        lastUpdate = now;
    }
}
