using System.Net.Sockets;
using System.Text;

namespace Tarvel.Infrastructure;

/// <summary>
/// Receives the links that later starts of the program hand to the client that runs on a data folder. Its socket lies in a
/// folder that only this user can enter.
/// </summary>
public sealed class LinkInbox : Component
{
    private const int MaxLinkBytes = 2048;
    private const int SendTimeoutMs = 2000;
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    private static readonly Logger logger = Logging.GetLogger(typeof(LinkInbox));

    private Socket? socket;

    /// <summary>Whether a text is a link that would arrive whole.</summary>
    public static bool Accepts(string link) =>
        Encoding.UTF8.GetByteCount(link) <= MaxLinkBytes && Uri.TryCreate(link, UriKind.Absolute, out _);

    /// <summary>Hands a link to the client that runs on a data folder. Returns false if none does.</summary>
    public static bool TrySend(string dataFolder, string link)
    {
        try
        {
            using var sender = CreateSocket();
            sender.SendTimeout = SendTimeoutMs;
            sender.SendTo(Encoding.UTF8.GetBytes(link), new UnixDomainSocketEndPoint(SocketPath(dataFolder)));
            return true;
        }
        catch (Exception exception) when (exception is SocketException or ArgumentOutOfRangeException)
        {
            return false;
        }
    }

    protected override void OnCreated()
    {
        if (OperatingSystem.IsWindows())
            return;
        var path = SocketPath(World.Application.PersistentFolder!);
        try
        {
            var folder = Directory.CreateDirectory(Path.GetDirectoryName(path)!, OwnerOnly);
            folder.UnixFileMode = OwnerOnly;

            // This process holds the lock of the data folder, so a socket that is there was left by a crash.
            File.Delete(path);
            socket = CreateSocket();
            socket.Bind(new UnixDomainSocketEndPoint(path));
        }
        catch (Exception exception) when (exception is SocketException or IOException or UnauthorizedAccessException or ArgumentException)
        {
            logger.LogWarning($"Links cannot be handed to this client while it runs: {exception.Message}");
            Close();
        }
    }

    /// <summary>Takes a link only when the last one has been handled. The others wait in the socket.</summary>
    protected override void OnUpdate()
    {
        var device = DevicePlatform.Current;
        if (socket is null || device.PendingLink is not null || !socket.Poll(0, SelectMode.SelectRead))
            return;
        var buffer = new byte[MaxLinkBytes];
        var length = socket.Receive(buffer);
        device.ReceiveLink(Encoding.UTF8.GetString(buffer, 0, length));
    }

    protected override void OnDestroyed() => Close();

    private static string SocketPath(string dataFolder) => Path.Combine(dataFolder, "links", "socket");

    private static Socket CreateSocket() => new(AddressFamily.Unix, SocketType.Dgram, ProtocolType.Unspecified);

    private void Close()
    {
        socket?.Dispose();
        socket = null;
    }
}
