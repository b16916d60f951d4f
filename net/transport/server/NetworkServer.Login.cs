using System.Security.Cryptography;

namespace Tarvel;

/// <content>Logins: received encrypted, decrypted on the thread pool, and answered by the game's handler.</content>
public sealed partial class NetworkServer
{
    /// <summary>
    /// Spreads a rush of logins over several frames. With less, a full server would log in fewer players a second, because the rest
    /// of each frame takes as long as before. What follows the answers of a separate backend does not count.
    /// </summary>
    private const double MaxLoginSeconds = 0.03;

    private readonly Dictionary<NetworkConnection, double> loginDeadlines = [];
    private readonly HashSet<NetworkConnection> loggingIn = [];
    private readonly Queue<DecryptionTask> dueLogins = new();
    private DecryptionThread? decryptionThread;

    private LoginThrottle Throttle => field ??= new LoginThrottle(Limits);

    /// <summary>Sets the key that decrypts logins. The server accepts logins from then on.</summary>
    public void ProvidePrivateKey(RSAParameters privateKey) =>
        decryptionThread = new DecryptionThread(privateKey, maxWorkers: Math.Max(1, Environment.ProcessorCount / 4));

    private void LoadPrivateKey()
    {
        if (string.IsNullOrEmpty(ServerNetworkConfig.Instance.privateKeyName))
        {
            if (ClientNetworkConfig.Instance.isAvailable)
                ProvidePrivateKey(World.Get<LoginKeys>().PrivateKey);
            return;
        }
        var path = ServerNetworkConfig.Instance.FindFile(ServerNetworkConfig.Instance.privateKeyName);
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
        if (decryptionThread is null || netLoginHandler is null)
        {
            if (connection.CountBadMessage())
                logger.LogWarning($"({connection.ConnectionId}) A login came, but this server takes none");
            return;
        }

        // A connection may log in again only after it was refused: a second player would orphan the first.
        var isRepeated = connection.networkEntity is not null || !loggingIn.Add(connection);
        if (isRepeated || encryptedData.Length > LoginCrypto.MaxSize)
        {
            connection.Disconnect(DisconnectReason.PROTOCOL_ERROR);
            return;
        }
        connection.LoginAttempts++;
        if (connection.LoginAttempts > Limits.MaxLoginAttempts)
            RefuseLogin(connection, "Too many login attempts");
        else if (decryptionThread.WaitingCount >= Limits.MaxWaitingLogins)
            RefuseLogin(connection, "Too many logins are waiting for decryption");
        else
            decryptionThread.QueueDecryption(connection, encryptedData.ToArray());
    }

    private void TakeDecryptedLogins()
    {
        while (decryptionThread?.TakeCompleted() is { } decrypted)
            Throttle.Add(decrypted);
        Throttle.TakeDue(dueLogins);
        var deadline = Clock.RealTime + MaxLoginSeconds;
        while (Clock.RealTime <= deadline && dueLogins.TryDequeue(out var task))
        {
            if (!task.connection.IsConnected)
                continue;

            // With another server's key, a login decrypts to random bytes.
            if (task.DecryptedData is [(byte)NetworkInternal.InternalMessageType.Login, ..] data)
                Dispatch(task.connection, new NetworkReader(data, data.Length) { NetworkEntityContext = this }, isDecrypted: true);
            else
                RefuseLogin(task.connection, $"A login could not be decrypted: {task.Error ?? "it was made for another key"}");
        }
    }

    private void RefuseLogin(NetworkConnection connection, string reason)
    {
        if (connection.TryTakeLogLine())
            logger.LogWarning($"({connection.ConnectionId}) {reason} (IP: {connection.IpAddress})");
        connection.Disconnect(DisconnectReason.LOGIN_FAILED);
    }

    private void DropLateLogins()
    {
        List<NetworkConnection>? late = null;
        foreach (var (connection, deadline) in loginDeadlines)
            if (Clock.UnscaledTime > deadline && !loggingIn.Contains(connection))
                (late ??= []).Add(connection);
        late?.ForEach(static connection => connection.Disconnect(DisconnectReason.TIMEOUT));
    }

    private void MarkLoggedIn(NetworkConnection connection)
    {
        loginDeadlines.Remove(connection);
        Transport.MarkLoggedIn(SocketId, connection.ConnectionId);
    }

    private void ForgetLogin(NetworkConnection connection)
    {
        loginDeadlines.Remove(connection);
        if (loggingIn.Remove(connection))
            decryptionThread?.Cancel(connection);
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
