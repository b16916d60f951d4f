namespace Tarvel.Infrastructure;

/// <summary>Receives push notifications through FCM.</summary>
public sealed class NotificationsClientAndroidFCM(INotificationPlugin plugin, IFcmManager fcmManager) : NotificationsClientAndroid(plugin)
{
    protected override void InitialiseRemoteNotifications(OnRegisterForRemoteNotificationsFailure onFailure)
    {
        try
        {
            if (fcmManager.IsPlayServicesSupported())
                fcmManager.Init(token => ReportToken(new NotificationRecipient(NotificationClientPlatform.FCM, token)));
            else
                onFailure("Google Play Services not supported on this device");
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            onFailure($"Failed to initialise FCM: {exception.Message}");
        }
    }
}
