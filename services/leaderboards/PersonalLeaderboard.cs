using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Records a player's best scores, as many as the <see cref="LeaderboardConfiguration"/> allows. It uses no service.</summary>
public sealed class PersonalLeaderboard : PersonalLeaderboardClient
{
    public const int NotKept = -1;

    /// <summary>In Unix milliseconds.</summary>
    public long lastRankFetchTime;

    /// <summary>Returns the position at which the score is kept, or <see cref="NotKept"/>. It goes above equal scores.</summary>
    public int RecordScore(double score, long timeAchieved, JObject contextInfo)
    {
        var position = scores.Count;
        for (; position > 0; position--)
        {
            var above = scores[position - 1];
            if (above.TimeAchieved == timeAchieved)
                return NotKept;
            if (score < above.Score)
                break;
        }

        var capacity = LeaderboardConfiguration.Instance.GetConfiguration(activity).maxPersonalStored;
        if (position >= capacity)
            return NotKept;
        scores.Insert(position, new LeaderboardEntry(score, timeAchieved, contextInfo));
        if (scores.Count > capacity)
            scores.RemoveAt(scores.Count - 1);
        return position;
    }

    public IEnumerable<JObject> ToJson() => scores.Select(static entry => entry.ToJson());

    /// <summary>Appends entries, without sorting them.</summary>
    public void FromJson(IEnumerable<JToken> entries) =>
        scores.AddRange(entries.Select(static entry => new LeaderboardEntry().FromJson(entry)));
}
