/*
 * Takes the lock of a game profile and loads its blocks, as a wait that a routine can yield. The
 * constructor asks for the profile lock, OnLockAnswered then requests the blocks with write locks,
 * and OnLoaded builds the JsonGameProfile from the answer. Each stage either starts the next or
 * sets LoadResult, which ends the wait. The key and the release action from the first stage stay
 * in fields: the key goes into the profile, and the action runs if a later stage fails.
 */
using Tarvel.Infrastructure;

public enum ProfileLoadError
{
    None,
    FailedToAcquireLock,
    FailedToLoad,
    Invalid,
    Offline,
}

/// <summary>Takes a profile's lock, then locks and loads its blocks. If it fails, it has released whatever it took.</summary>
public sealed class WaitForProfileLoad : PolledWait
{
    private static readonly Logger logger = Logging.GetLogger(typeof(WaitForProfileLoad));

    private readonly ProfileId profileId;
    /// <summary>
    /// Enumerated for the requests and again in CreateProfile, so it must yield the same types each
    /// time.
    /// </summary>
    private readonly IEnumerable<Type> blocksToLockAndLoad;
    private string? lockKey;
    private Action? releaseProfileLock;

    public WaitForProfileLoad(ProfileId profileId, IEnumerable<Type> blocksToLockAndLoad)
    {
        this.profileId = profileId;
        this.blocksToLockAndLoad = blocksToLockAndLoad;
        logger.Log($"Locking profile {profileId}");
        NetworkServices.Instance.LockService!.TryGetLock(profileId.group, profileId.entryId, OnLockAnswered);
    }

    /// <summary>
    /// Null while waiting, which keeps a pending load apart from the result None.
    /// </summary>
    public ProfileLoadError? LoadResult { get; private set; }

    /// <summary>Not null once <see cref="LoadResult"/> is <see cref="ProfileLoadError.None"/>. The caller must unlock it.</summary>
    public JsonGameProfile? LoadedProfile { get; private set; }

    public override bool IsDone => LoadResult is not null;

    private void OnLockAnswered(bool gotLock, string? writeKey, Action? release)
    {
        if (!gotLock)
        {
            LoadResult = ProfileLoadError.FailedToAcquireLock;
            return;
        }

        logger.Log($"Locked profile {profileId}");
        lockKey = writeKey;
        releaseProfileLock = release;
        try
        {
            var requests = blocksToLockAndLoad.Select(type => new LockAndLoadBlockRequest(
                profileId,
                type,
                lockForWrite: true,
                writeLockRequired: true
            ));
            // OnLoaded may run inside this call. If it has set a result already, the filter below
            // lets a later exception pass, so that Fail does not replace that result or release
            // twice.
            NetworkServices.Instance.ProfileService!.LockAndLoadProfiles(requests, OnLoaded);
        }
        catch (Exception exception) when (!IsDone)
        {
            logger.LogException(exception);
            Fail(ProfileLoadError.FailedToLoad, unlockBlocks: null);
        }
    }

    private void OnLoaded(bool success, Dictionary<string, Dictionary<ProfileId, LockAndLoadProfileResult>>? results, Action? autoUnlock)
    {
        if (!success)
        {
            Fail(ProfileLoadError.FailedToLoad, unlockBlocks: null);
            return;
        }

        try
        {
            // An answer without this group or profile throws here and ends as Invalid. The profile
            // is set before the result, so None is never seen without it.
            LoadedProfile = CreateProfile(results![profileId.group!][profileId]);
            LoadResult = ProfileLoadError.None;
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            Fail(ProfileLoadError.Invalid, autoUnlock);
        }
    }

    /// <summary>
    /// Throws if a requested block is absent from the answer or has no write key. OnLoaded turns
    /// that into Invalid and has the blocks unlocked.
    /// </summary>
    private JsonGameProfile CreateProfile(LockAndLoadProfileResult loaded)
    {
        // A player who got in without a block's key would lose everything that they did with it.
        if (Profile.BlockNames(blocksToLockAndLoad).Find(name => loaded.GetValueOrDefault(name!)?.writeKey is null) is { } unlocked)
            throw new InvalidDataException($"Block {unlocked} of {profileId} was not locked");

        return JsonGameProfile.CreateGameProfile(
            profileId,
            new ProfileId(Profile.GetParentProfileType(profileId.group), loaded.parentId),
            loaded.externalId,
            loaded.displayName,
            lockKey,
            loaded.puid,
            loaded.buildVersion,
            loaded.Values.Select(block => new JsonGameBlock(block.blockId, block.blockVersion, block.blockData, block.writeKey))
        );
    }

    /// <summary>
    /// Gives up the locks in the reverse of the order in which they were taken. Pass null if there
    /// are no blocks to unlock.
    /// </summary>
    private void Fail(ProfileLoadError error, Action? unlockBlocks)
    {
        LoadResult = error;
        logger.Raise(unlockBlocks);
        logger.Raise(releaseProfileLock);
    }
}
