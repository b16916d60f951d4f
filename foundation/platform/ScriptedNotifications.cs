namespace Tarvel;

/// <summary>A notification plug-in whose tokens and notifications come from its caller. See <see cref="ScriptedPlatform"/>.</summary>
public sealed class ScriptedNotifications : INotificationPlugin, IFcmManager, IAdmManager
{
    private readonly List<(string[] Keys, string[] Values)> received = [];
    private Action<string?>? onToken;
    private Action<string?>? onRegistrationError;
    private Action<string?>? onUnregistered;

    /// <summary>Registers with ADM instead of FCM.</summary>
    public bool UsesAdm { get; init; }

    public bool SupportsPush { get; set; } = true;

    /// <summary>The token that the device has. If it is set beforehand, registering reports it at once.</summary>
    public string? Token { get; set; }

    /// <summary>The pending local notifications by id.</summary>
    public Dictionary<int, (long AlarmTimeMs, bool HighPriority, IReadOnlyDictionary<string, object> Extras)> Scheduled { get; } = [];

    public IFcmManager? FcmManager => UsesAdm ? null : this;

    public IAdmManager? AdmManager => UsesAdm ? this : null;

    /// <summary>A notification arrives on the device.</summary>
    public void Receive(IReadOnlyDictionary<string, string> data) => received.Add(([.. data.Keys], [.. data.Values]));

    public void IssueToken(string token)
    {
        Token = token;
        onToken?.Invoke(token);
    }

    public void FailRegistration(string errorId) => onRegistrationError?.Invoke(errorId);

    public void Unregister(string token) => onUnregistered?.Invoke(token);

    public IReadOnlyList<(string[] Keys, string[] Values)> GetAndClearNotifications()
    {
        var notifications = received.ToArray();
        received.Clear();
        return notifications;
    }

    public void RequestLocalNotification(int id, long alarmTimeMs, bool highPriority, IReadOnlyDictionary<string, object> extras) =>
        Scheduled[id] = (alarmTimeMs, highPriority, extras);

    public void CancelLocalNotification(int id) => Scheduled.Remove(id);

    bool IFcmManager.IsPlayServicesSupported() => SupportsPush;

    void IFcmManager.Init(Action<string?> onFcmTokenReceived)
    {
        onToken = onFcmTokenReceived;
        if (Token is not null)
            onToken(Token);
    }

    void IAdmManager.Init(Action<string?> onRegistered, Action<string?> onRegistrationError, Action<string?> onUnregistered)
    {
        onToken = onRegistered;
        this.onRegistrationError = onRegistrationError;
        this.onUnregistered = onUnregistered;
    }

    bool IAdmManager.IsSupported() => SupportsPush;

    void IAdmManager.CheckManifestCorrect() { }

    string? IAdmManager.GetRegistrationId() => Token;

    void IAdmManager.Register() { }
}
