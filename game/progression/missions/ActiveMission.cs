/// <summary>A mission that a player works on.</summary>
public sealed class ActiveMission : NetworkSerialisable
{
    public int progressCount;

    public void Serialise(NetworkWriter writer) => writer.Write(progressCount);

    public void Deserialise(NetworkReader reader) => progressCount = reader.ReadInt32();
}
