/// <summary>A player of a lobby or of a finished match, as one client may see them.</summary>
public sealed class FormingLobbyPlayer : NetworkSerialisable
{
    public bool isCurrentPlayer;
    public bool inPrivateMode;
    public bool isFriend;
    public string displayName = "";
    public bool isReady;

    /// <summary>A card id, or null until the player has chosen a deck.</summary>
    public int? selectedDeckHeroId;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(isCurrentPlayer);
        writer.Write(inPrivateMode);
        writer.Write(isFriend);
        writer.Write(displayName);
        writer.Write(isReady);
        writer.Write(selectedDeckHeroId.HasValue);
        if (selectedDeckHeroId is { } heroId)
            writer.Write(heroId);
    }

    public void Deserialise(NetworkReader reader)
    {
        isCurrentPlayer = reader.ReadBoolean();
        inPrivateMode = reader.ReadBoolean();
        isFriend = reader.ReadBoolean();
        displayName = reader.ReadString();
        isReady = reader.ReadBoolean();
        selectedDeckHeroId = reader.ReadBoolean() ? reader.ReadInt32() : null;
    }
}
