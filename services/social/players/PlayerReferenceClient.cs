namespace Tarvel.Infrastructure;

/// <summary>The client's read-only copy of a <see cref="PlayerReferenceServer"/>.</summary>
public sealed class PlayerReferenceClient : PlayerReference
{
    public override void SetProperty<T>(string name, T value) => throw new InvalidOperationException("Can't set properties on the client");

    protected override void serialise(NetworkWriter writer) => throw new InvalidOperationException("Should not be called on the client");

    protected override void deserialise(NetworkReader reader)
    {
        Puid = reader.ReadString();
        TimeAdded = DateTimeExt.FromTimestampMS((long)reader.ReadUInt64());
        DisplayName = reader.ReadNetworkSerialisable<DisplayName>();
    }
}
