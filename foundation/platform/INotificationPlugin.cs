namespace Tarvel;

/// <summary>The device's notification plug-in.</summary>
public interface INotificationPlugin
{
    /// <summary>Null on a device that registers with another push network.</summary>
    IFcmManager? FcmManager { get; }

    /// <summary>Null on a device that registers with another push network.</summary>
    IAdmManager? AdmManager { get; }

    /// <summary>Returns the notifications received since the last call, each as keys and values paired by index.</summary>
    IReadOnlyList<(string[] Keys, string[] Values)> GetAndClearNotifications();

    void RequestLocalNotification(int id, long alarmTimeMs, bool highPriority, IReadOnlyDictionary<string, object> extras);

    void CancelLocalNotification(int id);
}

public interface IFcmManager
{
    bool IsPlayServicesSupported();

    /// <summary>Registers the device. The callback runs on any thread, whenever a token is issued.</summary>
    void Init(Action<string?> onFcmTokenReceived);
}

public interface IAdmManager
{
    /// <summary>Takes the callbacks, which run on any thread.</summary>
    void Init(Action<string?> onRegistered, Action<string?> onRegistrationError, Action<string?> onUnregistered);

    bool IsSupported();

    /// <summary>Throws if the application is not set up for this push network.</summary>
    void CheckManifestCorrect();

    string? GetRegistrationId();

    void Register();
}
