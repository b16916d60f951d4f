public sealed class AchievementSyncArray(bool isServer) : SyncArray<Achievement>(isServer);
