using System.Security.Cryptography;

namespace Tarvel;

/// <content>Logins: taken encrypted, decrypted aside, and answered by the game's handler.</content>
public sealed partial class NetworkServer
{
    private readonly List<DecryptionTask> decryptions = [];
    private readonly HashSet<NetworkConnection> loggingIn = [];
    private DecryptionThread? decryptionThread;

    /// <summary>Logins can be taken from now on.</summary>
    public void ProvidePrivateKey(RSAParameters privateKey) => decryptionThread = new DecryptionThread(privateKey);

    private void LoadPrivateKey()
    {
        if (string.IsNullOrEmpty(ServerNetworkConfig.Instance.privateKeyName))
        {
            if (ClientNetworkConfig.Instance.isAvailable)
                ProvidePrivateKey(World.Get<LoginKeys>().PrivateKey);
            return;
        }
        var path = Path.Combine(ServerNetworkConfig.changeInProductionPath, ServerNetworkConfig.Instance.privateKeyName);
        logger.Log($"Loading private RSA key from: {path}");
        AsyncLoader.LoadAsset(
            path,
            text =>
            {
                if (text is not null)
                    ProvidePrivateKey(LoginKeys.ReadPrivateKey(text));
            }
        );
    }

    private void QueueDecryption(NetworkConnection connection, ReadOnlySpan<byte> encryptedData)
    {
        // A connection logs in once, and again only after it was refused: a second player would orphan the first.
        if (decryptionThread is null || netLoginHandler is null)
            logger.LogWarning($"({connection.ConnectionId}) A login came, but this server takes none");
        else if (encryptedData.Length > LoginCrypto.MaxSize || connection.networkEntity is not null || !loggingIn.Add(connection))
            connection.Disconnect(DisconnectReason.PROTOCOL_ERROR);
        else
            decryptions.Add(decryptionThread.QueueDecryption(connection, encryptedData.ToArray()));
    }

    private void TakeDecryptedLogins()
    {
        for (var i = decryptions.Count - 1; i >= 0; i--)
        {
            var task = decryptions[i];
            if (!task.IsDecryptionComplete())
                continue;
            decryptions.RemoveAt(i);
            if (!task.connection.IsConnected)
                continue;
            if (task.work.IsCompletedSuccessfully)
                Dispatch(task.connection, task.DecryptedData, task.DecryptedData.Length, isDecrypted: true);
            else
                Refuse(task);
        }
    }

    private void Refuse(DecryptionTask task)
    {
        logger.LogWarning(
            $"({task.connection.ConnectionId}) A login could not be decrypted: {task.work.Exception?.InnerException?.Message}"
        );
        task.connection.Disconnect(DisconnectReason.LOGIN_FAILED);
    }

    private void HandleLogin(NetworkConnection connection, NetworkReader reader) =>
        netLoginHandler?.HandleLogin(
            connection,
            reader,
            result =>
            {
                loggingIn.Remove(connection);
                using var message = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.LoginReply);
                result.Serialise(message);
                if (connection.IsConnected)
                    connection.SendOrDrop(message);
            }
        );
}
