using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.ClientSystemConfig;

/// <summary>One attempt to log in. A routine can yield it to wait for its result.</summary>
public sealed class ClientLoginRequest : PolledWait
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ClientLoginRequest));

    public readonly string deviceId;
    public readonly string deviceKey;
    public readonly ServerLocation forceServerLocation;

    /// <summary>The PUIDs of the profiles that the player chose to keep after an account conflict.</summary>
    public readonly List<string> authConflictResolution;

    private Action<LoginResultCode>? whenCompleteHandler;

    public ClientLoginRequest(
        NetworkClient? networkClient,
        string? deviceId,
        string? deviceKey,
        ServerLocation forceServerLocation,
        IEnumerable<string>? authConflictResolution
    )
    {
        if (networkClient == null)
            throw new ArgumentException("NetworkClient invalid");
        this.deviceId = deviceId ?? throw new ArgumentException("DeviceId invalid");
        this.deviceKey = deviceKey ?? throw new ArgumentException("DeviceKey invalid");
        this.forceServerLocation = forceServerLocation;
        this.authConflictResolution = [.. authConflictResolution ?? []];
    }

    /// <summary>Null until the attempt has ended. It can be set only once.</summary>
    public LoginResult? LoginResultData
    {
        get;
        set
        {
            if (field is not null)
                throw new InvalidOperationException("ClientLoginRequest: Duplicate calls to LoginResultData");
            field = value ?? throw new ArgumentNullException(nameof(value));
            logger.Raise(whenCompleteHandler, value.ResultCode);
        }
    }

    /// <summary>The code of <see cref="LoginResultData"/>.</summary>
    public LoginResultCode? LoginResultCode
    {
        get => LoginResultData?.ResultCode;
        set => LoginResultData = value?.ToLoginResult();
    }

    /// <summary>The platform sign-in that a successful login used.</summary>
    public ThirdPartyAuthData? ThirdPartyAuthData { get; set; }

    public override bool IsDone => LoginResultData is not null;

    /// <summary>Calls the handler when the attempt has ended: at once if it has.</summary>
    public void WhenComplete(Action<LoginResultCode> handler)
    {
        if (LoginResultCode is { } code)
            logger.Raise(handler, code);
        else
            whenCompleteHandler += handler;
    }
}
