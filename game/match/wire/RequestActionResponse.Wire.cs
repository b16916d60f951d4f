/// <summary>What a player does next, and with which card.</summary>
public sealed class RequestActionResponse(Player.ActionType action, int data) : NetworkSerialisable
{
    public RequestActionResponse()
        : this(Player.ActionType.None, 0) { }

    public Player.ActionType Action { get; private set; } = action;

    public int Data { get; private set; } = data;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)Action);
        writer.Write(Data);
    }

    public void Deserialise(NetworkReader reader)
    {
        Action = (Player.ActionType)reader.ReadByte();
        Data = reader.ReadInt32();
    }
}
