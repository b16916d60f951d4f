/// <summary>An amount of experience. It caches its level, so always read it on the same curve.</summary>
public class XPContainer(int xp) : NetworkSerialisable, JsonSerialisable
{
    private XPLevel? cachedLevel;

    public XPContainer()
        : this(0) { }

    public int XP
    {
        get;
        set
        {
            field = value;
            cachedLevel = null;
        }
    } = xp;

    public void AddXP(int xpToAdd) => XP = int.CreateSaturating((long)XP + xpToAdd);

    public XPLevel GetLevel(XPCurve curve) =>
        cachedLevel ??= new XPLevel(curve.CalculateLevelWithRemainder(XP, out var overflow), overflow);

    public virtual void Serialise(NetworkWriter writer) => writer.Write(XP);

    public virtual void Deserialise(NetworkReader reader) => XP = reader.ReadInt32();

    public virtual void WriteJson(SimpleJsonWriter writer) => writer.AddProperty("xp", XP);

    public virtual void ReadJson(SimpleJsonReader reader) => XP = reader.GetProperty<int>("xp");
}
