using Tarvel.Infrastructure;

/// <summary>What a row of the social list stands for.</summary>
public class SocialPlayerRecord(string puid, DisplayName? displayName, NetworkSerialisable? item, SocialFilter mode)
{
    public string Puid => puid;

    public DisplayName? DisplayName => displayName;

    /// <summary>A <see cref="FriendClient"/> or a <see cref="PlayerReferenceClient"/>. Null for a challenge.</summary>
    public NetworkSerialisable? Item => item;

    public SocialFilter Mode => mode;
}
