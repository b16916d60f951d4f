using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Asks for one block of one profile.</summary>
public sealed class LockAndLoadBlockRequest(
    ProfileId profileId,
    string blockId,
    bool lockForWrite,
    bool writeLockRequired,
    ProfileBlockChanged? onProfileBlockChanged = null
)
{
    private static readonly Logger logger = Logging.GetLogger(typeof(LockAndLoadBlockRequest));

    public readonly ProfileId profileId = profileId;
    public readonly string blockId = blockId;

    /// <summary>If the lock is taken, the load fails instead of returning the block read-only.</summary>
    public readonly bool writeLockRequired = writeLockRequired;

    /// <summary>If not null, the block is watched for changes.</summary>
    public readonly ProfileBlockChanged? onProfileBlockChanged = onProfileBlockChanged;

    public LockAndLoadBlockRequest(
        ProfileId profileId,
        Type blockType,
        bool lockForWrite,
        bool writeLockRequired,
        ProfileBlockChanged? onProfileBlockChanged = null
    )
        : this(profileId, Profile.BlockName(blockType)!, lockForWrite, writeLockRequired, onProfileBlockChanged) { }

    public bool LockForWrite { get; private set; } = lockForWrite;

    public string GetLockId() => profileId.BlockKey(blockId);

    /// <summary>Turns a request whose lock is optional into a read-only one.</summary>
    public void RemoveWriteLock()
    {
        if (writeLockRequired || !LockForWrite)
            logger.LogError("Invalid request to not ask for write lock");
        else
            LockForWrite = false;
    }

    public JObject ToJSON() =>
        new()
        {
            ["profileType"] = profileId.group,
            ["profileId"] = profileId.entryId,
            ["blockId"] = blockId,
            ["lockForWrite"] = LockForWrite,
            ["writeLockRequired"] = writeLockRequired,
            ["watchBlock"] = onProfileBlockChanged is not null,
        };
}
