/// <summary>A fixed message or icon that one player shows the other. It is sent over the network as an asset reference.</summary>
public sealed class EmoteType : Asset, IDataAsset
{
    /// <summary>The id in events and in the <see cref="EmoteDatabase"/>. Button n of the emote panel sends id n + 1.</summary>
    public int Id { get; init; }

    /// <summary>Shown when the emote has no icon.</summary>
    public string EmoteText { get; init; } = "";

    /// <summary>The name of the sprite that is shown instead of the text, or null.</summary>
    public string? m_Icon { get; init; }

    /// <summary>The rules send it, to announce a player's choice. The emote panel does not offer it.</summary>
    public bool m_GameEmote { get; init; }
}
