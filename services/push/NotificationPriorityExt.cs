namespace Tarvel.Infrastructure;

public static class NotificationPriorityExt
{
    public static string ToGCMPriority(this NotificationPriority priority) => priority == NotificationPriority.Normal ? "normal" : "high";

    public static int ToAPNSPriority(this NotificationPriority priority) => priority == NotificationPriority.Normal ? 5 : 10;
}
