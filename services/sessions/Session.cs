namespace Tarvel.Infrastructure;

/// <summary>A logged-in player and the profiles that this server has locked for them. See <see cref="SessionTable"/>.</summary>
public sealed class Session(string accessToken, ProfileId rootProfileId, string? writeKey, SessionData sessionData)
{
    public readonly Dictionary<ProfileId, JsonGameProfileSaver> profileSavers = [];

    /// <summary>The access key of the login. Whoever has it can rejoin the session, so never log it.</summary>
    public readonly string accessToken = accessToken;
    public readonly ProfileId rootProfileId = rootProfileId;
    public readonly SessionData sessionData = sessionData;

    /// <summary>The key of the root profile's lock.</summary>
    public readonly string? writeKey = writeKey;

    /// <summary>The profiles that the next pass unlocks.</summary>
    public readonly HashSet<ProfileId> wantedUnlocks = [];

    /// <summary>The account that the login authenticated, kept for a rejoin.</summary>
    public ProfileId accountId = ProfileId.InvalidId;

    /// <summary>The player's entity. Null once the session has been ended.</summary>
    public NetworkEntity? networkEntity;

    /// <summary>The next pass saves what is dirty.</summary>
    public bool wantsSave;

    /// <summary>A request of this session to the profile or lock service is outstanding.</summary>
    public bool saveOrUnlockInProgress;

    /// <summary>Every profile is unlocked, and the session is no longer in the table.</summary>
    public bool isExpired;

    /// <summary>When the delayed end began, in <see cref="Clock.UnscaledTime"/>. Null outside the purgatory.</summary>
    public double? enterPurgatoryTime;

    public JsonGameProfile? RootProfile => profileSavers.GetValueOrDefault(rootProfileId)?.profile;

    /// <summary>The player has left, and can still rejoin.</summary>
    public bool InPurgatory => enterPurgatoryTime is not null;

    /// <summary>The final save and the unlocking have begun. The session cannot be rejoined.</summary>
    public bool IsEnding { get; internal set; }

    /// <summary>When the containers are exported next, in <see cref="Clock.UnscaledTime"/>.</summary>
    internal double NextFlushTime { get; set; }

    /// <summary>No pass starts before this time, because the last one failed.</summary>
    internal double RetryTime { get; set; }

    /// <summary>When an ending session stops repeating its failed save.</summary>
    internal double GiveUpTime { get; set; }

    /// <summary>Calls back with the result of releasing a profile's lock, or at once with true if this session does not hold it.</summary>
    public void WhenUnlocked(ProfileId profileId, Action<bool> whenUnlocked)
    {
        if (profileSavers.TryGetValue(profileId, out var saver))
            saver.onUnlock += whenUnlocked;
        else
            whenUnlocked(true);
    }
}
