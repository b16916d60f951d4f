namespace Tarvel.Infrastructure;

public sealed class LinkAccountReply(LinkAccountReplyCode result, List<UserGameProfile>? gameProfiles = null) : NetworkSerialisable
{
    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public LinkAccountReply()
        : this(LinkAccountReplyCode.FailedUnknown) { }

    public LinkAccountReplyCode Result { get; private set; } = result;

    /// <summary>The profiles between which the player must choose. Empty unless a choice is missing.</summary>
    public List<UserGameProfile> GameProfiles { get; private set; } = gameProfiles ?? [];

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((int)Result);
        writer.Write(GameProfiles, NetworkTypeNameHandling.Auto);
    }

    public void Deserialise(NetworkReader reader)
    {
        Result = (LinkAccountReplyCode)reader.ReadInt32();
        GameProfiles = reader.ReadList<UserGameProfile>();
    }
}
