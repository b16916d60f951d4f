internal static class RequestReading
{
    public static SyncableCard ReadAskingCard(this NetworkReader reader) =>
        reader.ReadNetworkSerialisable<SyncableCard>() ?? throw new InvalidDataException("A question names no card that asks");
}
