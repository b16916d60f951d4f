using System.Net;
using Tarvel.Infrastructure;

/// <summary>The state of one login on the server: what it has read, and what it must give back if it fails.</summary>
internal sealed class LoginAttempt(NetworkConnection connection, NetworkReader reader, Action<NetworkLoginResult> onResult)
{
    public NetworkConnection Connection => connection;

    public NetworkReader Reader => reader;

    public IPAddress IpAddress { get; } = IPAddress.TryParse(connection.IpAddress, out var address) ? address : IPAddress.None;

    /// <summary>Null until it was read.</summary>
    public LoginMessage? Message { get; set; }

    /// <summary>Whether a login with the same access key came before. Always false behind a load balancer, whose keys are used up.</summary>
    public bool IsRepeated { get; set; }

    /// <summary>Null unless the server is behind a load balancer.</summary>
    public AccessKeyData? KeyData { get; set; }

    public ThirdPartyAuthData ThirdPartyAuthData { get; set; } = new();

    public DeviceDetails? DeviceDetails { get; set; }

    /// <summary>The profile, once it is locked and loaded.</summary>
    public JsonGameProfile? Profile { get; set; }

    /// <summary>The session, once it is started or chosen for a rejoin.</summary>
    public Session? Session { get; set; }

    public bool IsAnswered { get; private set; }

    public void Answer(LoginResultCode code) => Answer(code.ToLoginResult());

    /// <summary>Sends the result, unless one was sent already.</summary>
    public void Answer(LoginResult result)
    {
        if (IsAnswered)
            return;
        IsAnswered = true;
        onResult(result);
    }
}
