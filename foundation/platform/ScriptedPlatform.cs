namespace Tarvel;

/// <summary>A device whose answers are set by code, for tests and for simulating a phone on a desktop.</summary>
public sealed class ScriptedPlatform : DevicePlatform
{
    public string Abi { get; set; } = "arm64-v8a";

    /// <summary>The permissions that the player has granted.</summary>
    public HashSet<string> Granted { get; } = [];

    public bool AdvisesToExplain { get; set; }

    /// <summary>The permission that the system is asking the player for just now.</summary>
    public string? Asking { get; private set; }

    /// <summary>Null for a platform without the services, and false if they must be installed first.</summary>
    public bool? PlayServices { get; set; }

    /// <summary>The schemes for which a program is installed.</summary>
    public HashSet<string> UrlSchemes { get; } = [];

    public override bool HasPlayServices => PlayServices is not null;

    public override string GetAbi() => Abi;

    public override bool CanOpenUrl(string url) => Uri.TryCreate(url, UriKind.Absolute, out var link) && UrlSchemes.Contains(link.Scheme);

    public override bool HasPermission(string permission) => Granted.Contains(permission);

    public override bool ShouldShowPermissionRationale(string permission) => AdvisesToExplain;

    public override bool RequestPermission(string permission)
    {
        Asking = permission;
        return true;
    }

    public override bool IsWaitingForUserResponse() => Asking is not null;

    /// <summary>The player answers the system's question.</summary>
    public void Answer(bool grants)
    {
        if (grants && Asking is not null)
            Granted.Add(Asking);
        Asking = null;
    }

    public override bool ArePlayServicesAvailable() => PlayServices == true;

    public override void MakePlayServicesAvailable(Action<bool> onComplete)
    {
        PlayServices = true;
        onComplete(true);
    }

    /// <summary>Null stands for a platform without one.</summary>
    public string? AdvertisingIdentifier { get; set; }

    /// <summary>What the attribution library was asked to do: "connect", an event's name, or its name and value.</summary>
    public List<string> AttributionCalls { get; } = [];

    public bool AttributionThrows { get; set; }

    public override IAttributionClient CreateAttributionClient(string? apiKey) => new AttributionRecorder(this);

    public override bool RequestAdvertisingIdentifier(Action<string?, bool, string?> onResult)
    {
        if (AdvertisingIdentifier is { } identifier)
            World.Current.Post(() => onResult(identifier, true, null));
        return AdvertisingIdentifier is not null;
    }

    private sealed class AttributionRecorder(ScriptedPlatform platform) : IAttributionClient
    {
        public void Connect() => SendEvent("connect", eventValue: null);

        public void SendEvent(string eventName, string? eventValue)
        {
            if (platform.AttributionThrows)
                throw new IOException("The attribution library failed");
            platform.AttributionCalls.Add(eventValue is null ? eventName : $"{eventName} {eventValue}");
        }
    }
}
