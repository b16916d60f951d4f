using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>A span of UTC time that includes its start, but not its end.</summary>
public abstract class StorePeriod : NetworkSerialisable
{
    [JsonProperty("startTime")]
    public DateTime StartTime { get; set; }

    [JsonProperty("endTime")]
    public DateTime EndTime { get; set; }

    public bool Contains(DateTime time) => StartTime <= time && time < EndTime;

    public virtual void Serialise(NetworkWriter writer)
    {
        writer.WriteTime(StartTime);
        writer.WriteTime(EndTime);
    }

    public virtual void Deserialise(NetworkReader reader)
    {
        StartTime = reader.ReadTime();
        EndTime = reader.ReadTime();
    }
}
