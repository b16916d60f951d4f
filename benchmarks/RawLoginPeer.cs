using System.Buffers.Binary;
using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>A socket that connects and sends the real login of a numbered device. Then it answers pings, and makes the calls it is told to.</summary>
internal sealed class RawLoginPeer : IDisposable
{
    private readonly RawUdpPeer peer;
    private byte[]? login;
    private double? lastUpdate;
    private int lastCall = -1;
    private int lastAnsweredCall = -1;

    public RawLoginPeer(int number, string address, int port, RSA publicKey)
    {
        var writer = new NetworkWriter();
        writer.Write((byte)NetworkInternal.InternalMessageType.Login);
        TestGameClient
            .CreateLoginMessage(LoginCrowd.DeviceId(number), LoginCrowd.DeviceKey(number))
            .Write(writer, new ThirdPartyAuthData());
        login = LoginCrypto.Encrypt(publicKey, writer.AsSpan());
        peer = new RawUdpPeer(address, port);
        peer.Received += Receive;
    }

    /// <summary>Whether the server has accepted or refused the login.</summary>
    public bool IsAnswered { get; private set; }

    /// <summary>Whether a reply to <see cref="Call"/> is due.</summary>
    public bool IsWaitingForReply => lastAnsweredCall != lastCall;

    public bool IsConnected => peer.IsConnected;

    public void Dispose() => peer.Dispose();

    public void BeginRankedSearch(double now)
    {
        Call(nameof(LobbyManagerServer.FormMatchmakingLobby), Arguments.Of(MatchmakingType.Ranked, MatchmadeLobbyFormer.PlayersPerMatch));
        Update(now);
    }

    /// <summary>Sends a remote call with the next <see cref="Update"/>.</summary>
    public void Call(string method, Arguments? arguments = null)
    {
        var writer = new NetworkWriter();
        writer.Write((byte)NetworkInternal.InternalMessageType.RPC);
        writer.Write(++lastCall);
        writer.Write(StringHash.Of(method));
        arguments?.Write(writer);
        peer.Send(writer.AsSpan());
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

    private void Receive(ReadOnlySpan<byte> packet)
    {
        var type = (NetworkInternal.InternalMessageType)packet[0];
        if (type == NetworkInternal.InternalMessageType.LoginReply)
            IsAnswered = true;
        else if (type == NetworkInternal.InternalMessageType.RPCReply)
            lastAnsweredCall = BinaryPrimitives.ReadInt32LittleEndian(packet[1..]);
    }
}
