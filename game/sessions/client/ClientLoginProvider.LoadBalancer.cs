using System.Net;
using Newtonsoft.Json;
using Tarvel.Infrastructure;
using static LoginResultCode;
using static Tarvel.Infrastructure.ClientSystemConfig;

/// <content>Choosing the game server.</content>
public sealed partial class ClientLoginProvider
{
    private const double LoadBalancerTimeoutSeconds = 30;

    /// <summary>A response has about 100 bytes. A stranger's server may send more, and parsing needs 25 times the memory.</summary>
    private const int MaxLoadBalancerBytes = 64 * 1024;

    /// <summary>The form fields of the request to the load balancer, in order.</summary>
    public static OrderedDictionary<string, string?> CreateLoadBalancerRequest(ServerLocation forceServerLocation)
    {
        var form = new OrderedDictionary<string, string?>
        {
            ["gameId"] = $"{(int)SharedSystemConfig.Instance.gameId}",
            ["version"] = ClientSystemConfig.Instance.clientVersion,
        };
        if (GeoLocationForLoginProvider.Instance is { ObtainedLocation: true } location)
        {
            form["latitude"] = $"{location.Latitude}";
            form["longitude"] = $"{location.Longitude}";
        }
        if (forceServerLocation != ServerLocation.None)
            form["forceServerLocation"] = forceServerLocation.ToString().Replace('_', '-');
        return form;
    }

    private static LoginResultCode DescribeLoadBalancerError(WebCall call)
    {
        var reason = $"{call.Error}(status code: {(int)call.Status})";
        if (call.Status == HttpStatusCode.NotFound)
        {
            logger.LogWarning($"No servers available connecting to load balancer: {reason}");
            return FAILED_CLIENT_LOAD_BALANCER_NO_SERVERS;
        }
        var isPlayersNetwork = call.Error is "No Internet Connection" or "Unknown Error";
        logger.Log(isPlayersNetwork ? LogType.Warning : LogType.Error, $"Error connecting to load balancer: {reason}");
        return FAILED_CLIENT_LOAD_BALANCER_ERROR;
    }

    private static GameServerDetails? ReadLoadBalancerAnswer(string text)
    {
        try
        {
            var json = SimpleJsonLoader.ParseJObject(text);
            if (
                (string?)json["worldAddress"] is { } address
                && (int?)json["worldPort"] is { } port
                && (string?)json["accessKey"] is { } key
            )
                return new GameServerDetails(address, port, key);
        }
        catch (Exception exception) when (exception is JsonException or ArgumentException or FormatException or OverflowException)
        {
            // The message is not logged: it may quote the access key.
        }
        logger.LogError("Error connecting to load balancer: its answer cannot be read");
        return null;
    }

    /// <summary>Calls <paramref name="onChosen"/>, or ends the request with the reason why there is no server.</summary>
    private IEnumerator<Wait?> ChooseGameServer(ClientLoginRequest request, Action<GameServerDetails> onChosen)
    {
        var config = ClientSystemConfig.Instance;
        if (!config.loadBalancedMode)
        {
            var network = ClientNetworkConfig.Instance;
            onChosen(new GameServerDetails(network.staticConnectAddress ?? "", network.staticConnectPort, Guid.NewGuid().ToString()));
            yield break;
        }

        logger.Log($"Connecting to load balancer at: {config.loadBalancerURL}");
        var form = new FormUrlEncodedContent(CreateLoadBalancerRequest(request.forceServerLocation)!);
        var call = World.Web.Post(config.loadBalancerURL ?? "", form, LoadBalancerTimeoutSeconds, MaxLoadBalancerBytes);
        yield return call;

        if (call.HasNetworkError || call.Status != HttpStatusCode.OK)
            request.LoginResultCode = DescribeLoadBalancerError(call);
        else if (ReadLoadBalancerAnswer(call.Text) is { } server)
            onChosen(server);
        else
            request.LoginResultCode = FAILED_CLIENT_LOAD_BALANCER_ERROR;
    }
}
