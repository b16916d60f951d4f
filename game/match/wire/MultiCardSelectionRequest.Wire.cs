public sealed partial class MultiCardSelectionRequest
{
    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        Cards.Write(writer);
    }

    public override void Deserialise(NetworkReader reader)
    {
        base.Deserialise(reader);
        Cards = reader.ReadListsOfCards();
    }
}
