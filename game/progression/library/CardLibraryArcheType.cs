using Tarvel.Infrastructure;

/// <summary>A player's copies of one card.</summary>
public sealed class CardLibraryArcheType : NetworkSerialisable, JsonSerialisable
{
    public int cardArchetypeId;
    public uint numDigitalCopies;

    /// <summary>Stored and sent, but nothing counts it yet.</summary>
    public uint wins;

    private List<PhysicalOwnedCard> physicalCopies = [];

    public IReadOnlyList<PhysicalOwnedCard> PhysicalCopies => physicalCopies;

    public uint NumPhysicalCopies => (uint)physicalCopies.Count;

    public uint NumCopies => numDigitalCopies + NumPhysicalCopies;

    public PhysicalOwnedCard? FindPhysicalCopy(ulong vexilTagId) => physicalCopies.Find(copy => copy.vexilTagId == vexilTagId);

    /// <summary>Does nothing if the copy is listed already.</summary>
    public void AddPhysicalCopy(ulong vexilTagId, TagClaimMode tagClaimMode, int xp)
    {
        if (FindPhysicalCopy(vexilTagId) is null)
            physicalCopies.Add(
                new PhysicalOwnedCard
                {
                    vexilTagId = vexilTagId,
                    tagClaimMode = tagClaimMode,
                    XP = xp,
                }
            );
    }

    public void RemovePhysicalCopy(ulong vexilTagId) => physicalCopies.RemoveAll(copy => copy.vexilTagId == vexilTagId);

    public void ClearAllPhysicalCopies() => physicalCopies.Clear();

    /// <summary>The sum of the levels of the printed copies. Each copy caches its own.</summary>
    public int Level(XPCurve xpCurve) => physicalCopies.Sum(copy => copy.GetLevel(xpCurve).level);

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(cardArchetypeId);
        writer.Write(numDigitalCopies);
        writer.Write(physicalCopies, NetworkTypeNameHandling.Auto);
        writer.Write(wins);
    }

    public void Deserialise(NetworkReader reader)
    {
        cardArchetypeId = reader.ReadInt32();
        numDigitalCopies = reader.ReadUInt32();
        physicalCopies = reader.ReadList<PhysicalOwnedCard>();
        wins = reader.ReadUInt32();
    }

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("cardArchetypeId", cardArchetypeId);
        writer.AddProperty("numDigitalCopies", numDigitalCopies);
        writer.AddProperty("wins", wins);
        if (physicalCopies.Count > 0)
            writer.AddProperty("physicalCopies", physicalCopies);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        cardArchetypeId = reader.GetProperty<int>("cardArchetypeId");
        numDigitalCopies = reader.GetProperty<uint>("numDigitalCopies");
        wins = reader.GetProperty<uint>("wins");
        if (reader.HasProperty("physicalCopies"))
            reader.GetPropertyAsCollection("physicalCopies", physicalCopies);
    }
}
