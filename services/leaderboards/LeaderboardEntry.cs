using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One player's score on one leaderboard.</summary>
public sealed class LeaderboardEntry(double score, long timeAchieved, JObject? contextInfo) : NetworkSerialisable
{
    public LeaderboardEntry()
        : this(score: 0, timeAchieved: 0, contextInfo: null) { }

    /// <summary>Higher is better.</summary>
    public double Score { get; set; } = score;

    /// <summary>In Unix milliseconds.</summary>
    public long TimeAchieved { get; set; } = timeAchieved;

    /// <summary>Whatever the game wants to keep with the score. Null is sent to a client as an empty object.</summary>
    public JObject? ContextInfo { get; set; } = contextInfo;

    public JObject ToJson() =>
        new()
        {
            ["score"] = Score,
            ["timeAchieved"] = TimeAchieved,
            ["context"] = ContextInfo?.DeepClone(),
        };

    /// <summary>Fills this entry from an object, and returns it. A missing member reads as 0 or null.</summary>
    public LeaderboardEntry FromJson(JToken token)
    {
        var json = (JObject)token;
        Score = json.GetValueOrDefault<double>("score");
        TimeAchieved = json.GetValueOrDefault<long>("timeAchieved");
        ContextInfo = json["context"] as JObject;
        return this;
    }

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Score);
        writer.Write(TimeAchieved);
        writer.Write((ContextInfo ?? []).ToString(Formatting.None));
    }

    public void Deserialise(NetworkReader reader)
    {
        Score = reader.ReadDouble();
        TimeAchieved = reader.ReadInt64();
        ContextInfo = Json.ParseObject(reader.ReadString()!);
    }

    internal static LeaderboardEntry Read(NetworkReader reader)
    {
        var entry = new LeaderboardEntry();
        entry.Deserialise(reader);
        return entry;
    }
}
