public sealed partial class ComboPaymentResult : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Payment, NetworkTypeNameHandling.None);
        writer.Write(Cancelled);
    }

    public void Deserialise(NetworkReader reader)
    {
        Payment = reader.ReadList<int>();
        Cancelled = reader.ReadBoolean();
    }
}
