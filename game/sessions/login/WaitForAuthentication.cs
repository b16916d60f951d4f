using System.Net;
using Tarvel.Infrastructure;

/// <summary>Asks the authentication service at once. A routine that yields this continues when it has answered.</summary>
public sealed class WaitForAuthentication : PolledWait
{
    public WaitForAuthentication(
        string deviceId,
        string deviceKey,
        ThirdPartyAuthData thirdPartyAuthData,
        IPAddress ipAddress,
        IReadOnlyList<string> authConflictResolution
    ) =>
        NetworkServices.Instance.AuthService!.Auth(
            deviceId,
            deviceKey,
            thirdPartyAuthData,
            ipAddress,
            authConflictResolution,
            doNotCreateUser: false,
            result => AuthResultData = result
        );

    public AuthResultData? AuthResultData { get; private set; }

    public override bool IsDone => AuthResultData is not null;
}
