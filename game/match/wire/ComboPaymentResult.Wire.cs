public sealed partial class ComboPaymentResult : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Payment, NetworkTypeNameHandling.None);
        writer.Write(Cancelled);
    }

    public void Deserialise(NetworkReader reader) => (Payment, Cancelled) = (reader.ReadList<int>(), reader.ReadBoolean());
}
