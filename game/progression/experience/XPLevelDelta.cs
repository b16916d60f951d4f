/// <summary>A level before and after a match.</summary>
public sealed class XPLevelDelta : NetworkSerialisable
{
    public XPLevel xpBefore;
    public XPLevel xpAfter;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(xpBefore.level);
        writer.Write(xpBefore.overflowXP);
        writer.Write(xpAfter.level);
        writer.Write(xpAfter.overflowXP);
    }

    public void Deserialise(NetworkReader reader)
    {
        xpBefore = new XPLevel(reader.ReadInt32(), reader.ReadInt32());
        xpAfter = new XPLevel(reader.ReadInt32(), reader.ReadInt32());
    }
}
