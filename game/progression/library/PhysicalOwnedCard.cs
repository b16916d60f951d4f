using Tarvel.Infrastructure;

/// <summary>One printed copy of a card, with its own experience.</summary>
public sealed class PhysicalOwnedCard : XPContainer
{
    public ulong vexilTagId;

    /// <summary>Not sent, so it is 0 on the client.</summary>
    public TagClaimMode tagClaimMode;

    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        writer.Write(vexilTagId);
    }

    public override void Deserialise(NetworkReader reader)
    {
        base.Deserialise(reader);
        vexilTagId = reader.ReadUInt64();
    }

    public override void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("vexilTagId", vexilTagId);
        if (tagClaimMode != TagClaimMode.SINGLE)
            writer.AddProperty("tagClaimMode", tagClaimMode);
        base.WriteJson(writer);
    }

    public override void ReadJson(SimpleJsonReader reader)
    {
        vexilTagId = reader.GetProperty<ulong>("vexilTagId");
        tagClaimMode = reader.GetPropertyOrDefault("tagClaimMode", TagClaimMode.SINGLE);
        base.ReadJson(reader);
    }
}
