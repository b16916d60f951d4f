namespace Tarvel;

/// <content>The encrypted login.</content>
public sealed partial class NetworkClient
{
    /// <summary>Sends a login, and hands over the server's answer when it comes.</summary>
    public void Login(Action<NetworkWriter> loginDataWriter, Action<NetworkReader> onResult)
    {
        onLoginResult = onResult;
        if (ServerConnection is not { } connection)
            return;
        using var login = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.Login);
        loginDataWriter(login);
        SendEncryptedNetworkMessage(connection, login.AsSpan());
    }

    private void SendEncryptedNetworkMessage(NetworkConnection connection, ReadOnlySpan<byte> data)
    {
        if (rsaCrypto is null)
        {
            logger.LogError($"({ClientId}): Tried to send encrypted message, but crypto keys have not been setup");
            return;
        }
        var envelope = LoginCrypto.Encrypt(rsaCrypto, data);
        connection.RecordMessageSent(envelope.Length);
        var error = Transport.Send(SocketId, connection.ConnectionId, encryptedChannelId, envelope);
        if (error != NetworkError.Ok)
            logger.LogWarning($"({ClientId}): Client Send errored with code {error}");
    }
}
