/// <summary>
/// The records of the pending challenges. A record lasts as long as its challenge, and so keeps its time and viewed flag.
/// </summary>
public sealed class ChallengeRecords
{
    private List<ChallengeOutRecord> challengesOut = [];
    private List<ChallengeInRecord> challengesIn = [];

    /// <summary>All outgoing challenges, and the incoming ones that were not viewed.</summary>
    public int UnseenCount => challengesOut.Count + challengesIn.Count(static record => !record.Viewed);

    public void Update(IEnumerable<ChallengeClient> outgoing, IEnumerable<ChallengeClient> incoming)
    {
        challengesOut = [.. outgoing.Select(challenge => Find(challengesOut, challenge) ?? new(challenge))];
        challengesIn = [.. incoming.Select(challenge => Find(challengesIn, challenge) ?? new(challenge))];
    }

    /// <summary>Returns the outgoing challenges and then the incoming ones, each newest first.</summary>
    public IEnumerable<ChallengeRecord> InListOrder() => Sort(challengesOut).Concat(Sort(challengesIn));

    private static T? Find<T>(List<T> records, ChallengeClient challenge)
        where T : ChallengeRecord => records.Find(record => record.Puid == challenge.Puid && record.LobbyId.id == challenge.LobbyId.id);

    private static IEnumerable<ChallengeRecord> Sort(IEnumerable<ChallengeRecord> records) =>
        records
            .OrderByDescending(static record => record.timestamp)
            .ThenByDescending(static record => record.DisplayName?.BaseName, StringComparer.InvariantCulture)
            .ThenByDescending(static record => record.DisplayName?.SequenceId);
}
