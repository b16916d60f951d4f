public sealed partial class AbilityInfo : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)m_Type);
        writer.Write(m_Enabled);
    }

    public void Deserialise(NetworkReader reader)
    {
        m_Type = (AbilityType)reader.ReadByte();
        m_Enabled = reader.ReadBoolean();
    }
}
