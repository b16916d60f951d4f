namespace Tarvel.Infrastructure;

/// <summary>Receives push notifications through ADM.</summary>
public sealed class NotificationsClientAndroidADM(INotificationPlugin plugin, IAdmManager admManager) : NotificationsClientAndroid(plugin)
{
    private OnRegisterForRemoteNotificationsFailure? onAdmRegistrationFailed;

    protected override void InitialiseRemoteNotifications(OnRegisterForRemoteNotificationsFailure onFailure)
    {
        try
        {
            admManager.Init(OnRegistered, OnRegistrationError, OnUnregistered);
            if (!admManager.IsSupported())
            {
                onFailure("ADM is not supported on this device");
                return;
            }

            admManager.CheckManifestCorrect();
            if (admManager.GetRegistrationId() is { } registrationId)
            {
                OnRegistered(registrationId);
                return;
            }
            admManager.Register();
            onAdmRegistrationFailed = onFailure;
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            onFailure($"Error initialising ADM{exception.Message}");
        }
    }

    private void OnRegistered(string? id) => ReportToken(new NotificationRecipient(NotificationClientPlatform.ADM, id));

    private void OnRegistrationError(string? errorId) =>
        RunOnMainThread(() => onAdmRegistrationFailed?.Invoke($"ADM registration failed: {errorId}"));

    private void OnUnregistered(string? id) =>
        RunOnMainThread(() => OnDeviceTokenInvalidatedInternal(new NotificationRecipient(NotificationClientPlatform.ADM, id)));
}
