/// <summary>
/// Maps each device to the user it logs in as. A new device creates an account with one user, whose id is the device's.
/// A merge points all devices of one account at the user of the other. The profile that was not kept stays on disk.
/// </summary>
internal static class AccountLinks
{
    private const string TableName = "Link";

    private static DocStoreDatabase Db => DocStoreProvider.Instance.GetOrCreateDatabase("accountlinks", InitialiseLocalDb);

    private static DocStoreTable<LinkRecord> Links => Db.Table<LinkRecord>(TableName);

    /// <summary>Returns null if the device has never logged in.</summary>
    public static string? FindUserOfDevice(string? deviceId) =>
        Links.Get(deviceId)?.userId ?? MockPuidUtils.GetPuidRecordByProfileId(deviceId)?.profileId;

    /// <summary>
    /// Follows merges: the id of an account that was given up finds the user that was kept. Null if there is no such account.
    /// </summary>
    public static string? FindUserOfAccount(string? accountId) => FindUserOfDevice(MockAuthService.UserIdOf(accountId));

    public static void Merge(string droppedUserId, string keptUserId) =>
        Db.InTransaction(() =>
        {
            var linkedDevices = Links.Where((nameof(LinkRecord.userId), droppedUserId)).Select(static link => link.deviceId);
            foreach (var deviceId in linkedDevices.Append(droppedUserId))
                Links.Replace(new LinkRecord { deviceId = deviceId, userId = keptUserId });
        });

    private static void InitialiseLocalDb(DocStoreSchema schema)
    {
        schema.EnsureTable<LinkRecord>(TableName, nameof(LinkRecord.deviceId));
        schema.EnsureIndex(TableName, isUnique: false, nameof(LinkRecord.userId));
    }

    private sealed class LinkRecord
    {
        public string deviceId = "";
        public string userId = "";
    }
}
