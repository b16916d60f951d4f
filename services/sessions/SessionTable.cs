using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

public enum EndSessionType
{
    /// <summary>Saves and unlocks at once.</summary>
    Immediate,

    /// <summary>Keeps the locks for <see cref="SessionTable.SESSION_INACTIVITY_TIMEOUT"/>, so that the player can rejoin.</summary>
    Delayed,
}

/// <summary>The players who are logged in to this server. It saves their profiles, and unlocks them when their sessions end.</summary>
public sealed partial class SessionTable : MonoSingleton<SessionTable>
{
    /// <summary>Seconds for which a session waits for a rejoin after a delayed end.</summary>
    public const float SESSION_INACTIVITY_TIMEOUT = 30;

    /// <summary>Seconds between saves of a session that asks for none.</summary>
    public const float AutosaveSeconds = 180;

    private const float StepSeconds = 0.5f;
    private const double FrameBudgetSeconds = 0.004;

    private static readonly Logger logger = Logging.GetLogger(typeof(SessionTable));

    private readonly Dictionary<string, Session> allSessions = [];
    private readonly Dictionary<ProfileId, Session> allSessionsByProfileId = [];

    /// <summary>The sessions that are saving and unlocking for the last time. After an immediate end they are only here.</summary>
    private readonly HashSet<Session> endingSessions = [];

    /// <summary>The sessions whose last save failed. What it was to store exists only in memory.</summary>
    private readonly HashSet<Session> unsavedSessions = [];

    public IReadOnlyCollection<Session> AllSessions => allSessionsByProfileId.Values;

    public int TotalSessions => allSessions.Count;

    /// <summary>No session exists, and no save or release of an ended one is outstanding.</summary>
    public bool IsIdle => TotalSessions == 0 && endingSessions.Count == 0;

    /// <summary>The last save of some player failed. Saves are repeated until they succeed.</summary>
    public bool IsSaveFailing => unsavedSessions.Count > 0;

    /// <summary>Profiles are stored in this process, so no other server can want their locks.</summary>
    private static bool HasOwnStore => NetworkServices.Instance.ProfileService is DocStoreProfileService;

    private double Now => Clock.UnscaledTime;

    /// <exception cref="InvalidOperationException">The profile or the token already has a session.</exception>
    public Session StartSession(string accessToken, ProfileId profileId, string? writeKey, SessionData sessionData)
    {
        if (SessionExists(profileId))
            throw new InvalidOperationException($"Tried to create session for user who already had one: {profileId}");

        var session = new Session(accessToken, profileId, writeKey, sessionData) { NextFlushTime = Now + AutosaveSeconds };
        // The exception of Dictionary.Add would put the token into the log.
        if (!allSessions.TryAdd(accessToken, session))
            throw new InvalidOperationException($"The access token of {profileId} belongs to another session");
        allSessionsByProfileId.Add(profileId, session);
        logger.Log($"Added session. ProfileId: {profileId}");
        return session;
    }

    /// <summary>Registers a profile to be saved from its containers and unlocked with the session. Returns false if there is no session.</summary>
    public bool RegisterSaveProfile(
        SessionComponent sessionComponent,
        JsonGameProfile gameProfile,
        Func<IEnumerable<ProfileContainer>> getProfileContainers
    )
    {
        if (!TryGetSessionByRootProfileId(sessionComponent.profileId, out var session))
            return false;
        session.profileSavers[gameProfile.ProfileId] = new JsonGameProfileSaver(gameProfile, getProfileContainers);
        return true;
    }

    public bool SessionExists(ProfileId profileId) => allSessionsByProfileId.ContainsKey(profileId);

    public bool TryGetSessionByRootProfileId(ProfileId profileId, [NotNullWhen(true)] out Session? session) =>
        allSessionsByProfileId.TryGetValue(profileId, out session);

    /// <summary>Finds the session of a token, if its player is gone and its locks are not being released yet.</summary>
    public bool TryRejoinSession(string accessToken, [NotNullWhen(true)] out Session? session)
    {
        if (!allSessions.TryGetValue(accessToken, out session) || session.networkEntity != null || session.IsEnding)
        {
            session = null;
            return false;
        }

        // A slow logout may not have exported the old entity yet, and the new one is built from the blocks.
        FlushProfileState(session);
        return true;
    }

    /// <summary>
    /// Starts a session with the locks and unsaved changes of the player's last one, if that has ended but cannot be saved. With a
    /// backend, it always returns false: the backend may have released the locks without its answer arriving.
    /// </summary>
    public bool TryResumeUnsavedSession(
        ProfileId profileId,
        string accessToken,
        SessionData sessionData,
        [NotNullWhen(true)] out Session? session
    )
    {
        session = null;
        var ended = unsavedSessions.FirstOrDefault(unsaved => unsaved.rootProfileId == profileId && unsaved.IsEnding);
        if (!HasOwnStore || ended is not { saveOrUnlockInProgress: false })
            return false;

        Remove(ended);
        session = StartSession(accessToken, profileId, ended.writeKey, sessionData);
        foreach (var (id, saver) in ended.profileSavers)
            session.profileSavers.Add(id, saver);
        session.wantsSave = true;
        unsavedSessions.Add(session);

        ended.isExpired = true;
        endingSessions.Remove(ended);
        unsavedSessions.Remove(ended);
        return true;
    }

    /// <summary>Exports the player's containers now. The next step of the loop saves what has changed.</summary>
    public void SaveSession(ProfileId profileId)
    {
        if (TryGetSessionByRootProfileId(profileId, out var session))
            FlushProfileState(session);
    }

    /// <summary>Like <see cref="SaveSession"/>, but leaves the export to the loop too, so that many requests cost one export.</summary>
    public void RequestSave(ProfileId profileId)
    {
        if (TryGetSessionByRootProfileId(profileId, out var session))
            session.NextFlushTime = Now;
    }

    public void EndSession(ProfileId profileId, EndSessionType endSessionType, bool suppressSave)
    {
        if (!TryGetSessionByRootProfileId(profileId, out var session))
        {
            logger.LogError($"End session failed. Could not find session for user {profileId}");
            return;
        }

        logger.Log($"End session {profileId} Type: {endSessionType} Save: {!suppressSave}");
        session.networkEntity = null;
        DeactivateAllProfiles(session);
        if (endSessionType == EndSessionType.Delayed)
        {
            session.enterPurgatoryTime = Now;
            return;
        }

        Remove(session);
        BeginEnding(session, save: !suppressSave);
    }

    /// <summary>Ended sessions whose save fails give up at their next attempt, instead of after <see cref="FinalSaveSeconds"/>.</summary>
    public void StopRepeatingFinalSaves()
    {
        foreach (var session in endingSessions)
            session.GiveUpTime = Now;
    }

    public void RegisterAdminWebPages(WebSocketServer server) =>
        server.AddJsonWebHandler("/sessions/status", () => new JArray(AllSessions.Union(endingSessions).Select(Describe)));

    protected override void OnCreated()
    {
        ServerShutdown.Instance.IsReadyToShutdown += () => IsIdle;
        ServerShutdown.Instance.OnAboutToDisconnectPlayers += () =>
        {
            if (IsSaveFailing)
                WarnOperator();
        };
        Run(RunSessionLoop());
    }

    private static void DeactivateAllProfiles(Session session)
    {
        foreach (var saver in session.profileSavers.Values)
            saver.DeactivateProfile();
    }

    /// <summary>Leaves out the token and the keys, because anyone who can open the admin page reads this.</summary>
    private JObject Describe(Session session) =>
        new()
        {
            ["profileId"] = JObject.FromObject(session.rootProfileId),
            ["displayName"] = session.RootProfile?.DisplayName?.ToString(),
            ["puid"] = session.RootProfile?.Puid,
            ["state"] =
                session.IsEnding ? "ending"
                : session.networkEntity == null ? "purgatory"
                : "active",
            ["loginUnixTimeMS"] = session.sessionData.loginUnixTimeMS,
            ["ipAddress"] = session.sessionData.ipAddress?.ToString(),
            ["wantsSave"] = session.wantsSave,
            ["isSaveFailing"] = unsavedSessions.Contains(session),
            ["saveOrUnlockInProgress"] = session.saveOrUnlockInProgress,
        };

    private void FlushProfileState(Session session)
    {
        logger.Log($"Flushing state for session {session.rootProfileId}");
        session.NextFlushTime = Now + AutosaveSeconds;
        foreach (var saver in session.profileSavers.Values)
        {
            saver.FlushProfileState();
            session.wantsSave |= saver.profile.IsDirty;
        }
    }

    private void BeginEnding(Session session, bool save)
    {
        if (!endingSessions.Add(session))
            return;
        session.IsEnding = true;
        session.enterPurgatoryTime = null;
        session.GiveUpTime = Now + FinalSaveSeconds;
        if (save)
            FlushProfileState(session);
        session.wantedUnlocks.Add(session.rootProfileId);
        session.wantedUnlocks.UnionWith(session.profileSavers.Keys);

        // An outstanding pass starts the last one when it is answered.
        if (!session.saveOrUnlockInProgress)
            SaveOrUnlockSession(session);
    }

    private void Remove(Session session)
    {
        // After an immediate end, a new login may already have a session under the same keys.
        allSessions.RemoveIfEqual(session.accessToken, session);
        allSessionsByProfileId.RemoveIfEqual(session.rootProfileId, session);
    }

    private IEnumerator<Wait?> RunSessionLoop()
    {
        var pause = Wait.Seconds(StepSeconds);
        var dueSessions = new List<Session>();
        while (true)
        {
            dueSessions.Clear();
            dueSessions.AddRange(endingSessions.Where(HasWork));
            dueSessions.AddRange(AllSessions.Where(session => !session.IsEnding && HasWork(session)));

            // The embedded database writes on this thread, so a burst of saves is spread over frames.
            var frameStart = Clock.RealTime;
            foreach (var session in dueSessions)
            {
                if (Clock.RealTime - frameStart > FrameBudgetSeconds)
                {
                    yield return null;
                    frameStart = Clock.RealTime;
                }
                if (HasWork(session))
                    StepSession(session);
            }
            yield return pause;
        }
    }

    private bool HasWork(Session session) =>
        !session.saveOrUnlockInProgress
        && !session.isExpired
        && (session.InPurgatory || Now >= session.NextFlushTime || IsPassDue(session));

    private bool IsPassDue(Session session) => (session.wantsSave || session.wantedUnlocks.Count > 0) && Now >= session.RetryTime;

    private void StepSession(Session session)
    {
        try
        {
            var hasRejoined = session.networkEntity != null;
            if (hasRejoined)
                session.enterPurgatoryTime = null;
            if (Now - session.enterPurgatoryTime > SESSION_INACTIVITY_TIMEOUT)
            {
                BeginEnding(session, save: true);
                return;
            }

            if (Now >= session.NextFlushTime && !session.IsEnding)
                FlushProfileState(session);
            if (IsPassDue(session))
                SaveOrUnlockSession(session);
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
        }
    }
}
