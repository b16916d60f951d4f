namespace Tarvel;

/// <summary>What a server allows each peer, so that no peer can slow down the others or fill the memory.</summary>
public sealed class PeerLimits
{
    /// <summary>Received packets that may wait for the main thread. A peer that sends more is dropped.</summary>
    public int MaxWaitingPackets { get; set; } = 1024;

    /// <summary>Replaces <see cref="MaxWaitingPackets"/> until the peer has logged in. A login is a single packet.</summary>
    public int MaxWaitingPacketsBeforeLogin { get; set; } = 8;

    /// <summary>Packets of one peer that the server handles in one frame. The rest waits.</summary>
    public int MaxPacketsPerFrame { get; set; } = 32;

    /// <summary>
    /// Connections from one address that have not logged in, including those closed in the last 60 frames. Further requests
    /// get no answer.
    /// </summary>
    public int MaxAnonymousPerAddress { get; set; } = 32;

    /// <summary>All connections from one address. Accounts cost nothing, so one stranger could otherwise take every slot.</summary>
    public int MaxConnectionsPerAddress { get; set; } = 128;

    /// <summary>Logins from one address that are handled without a pause, one in each frame. Further ones wait.</summary>
    public int LoginBurstPerAddress { get; set; } = 32;

    /// <summary>
    /// Time after which an address may log in once more. Times <see cref="MaxAnonymousPerAddress"/> it is the longest wait,
    /// which must stay below the minute after which a client gives up.
    /// </summary>
    public double LoginRefillSeconds { get; set; } = 1;

    /// <summary>Time that a connection has to log in. It is not dropped while its login is being checked.</summary>
    public double LoginTimeoutSeconds { get; set; } = 30;

    /// <summary>Logins that one connection may send.</summary>
    public int MaxLoginAttempts { get; set; } = 5;

    /// <summary>
    /// Logins of all peers that may wait for decryption. A peer whose login does not fit is dropped, so there must be room for all
    /// players of a full server: they come back together when it restarts.
    /// </summary>
    public int MaxWaitingLogins { get; set; } = 4096;
}
