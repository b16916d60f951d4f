using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>
/// Remembers every login that a server without a load balancer has received, by its access key. Nothing else in a login changes, so
/// whoever captured one could otherwise send it again and play as its sender.
/// </summary>
public static class UsedLoginTable
{
    public const string DatabaseGroup = "usedLogins";

    private const string TableName = "UsedLogin";

    /// <summary>Returns false if a login with this access key came before, also in an earlier run.</summary>
    public static bool TryUse(string accessKey)
    {
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(accessKey));
        try
        {
            return DocStoreProvider
                .Instance.GetOrCreateDatabase(DatabaseGroup, InitialiseLocalDb)
                .Table<UsedLogin>(TableName)
                .Insert(new UsedLogin { keyHash = BinaryPrimitives.ReadInt64LittleEndian(hash) });
        }
        catch (Exception exception) when (exception is SqliteException or IOException)
        {
            return true; // A full disk must not keep every player out.
        }
    }

    private static void InitialiseLocalDb(DocStoreSchema schema)
    {
        // A login need not wait for the disk.
        schema.MayLoseLastWrites = true;
        schema.EnsureTable<UsedLogin>(TableName, nameof(UsedLogin.keyHash));
    }

    private sealed class UsedLogin
    {
        public long keyHash;
    }
}
