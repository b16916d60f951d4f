using Tarvel.Infrastructure;

/// <summary>The playmat and card back chosen for one deck. Null stands for the player's general choice.</summary>
public sealed class UserDeckCosmetics : NetworkSerialisable, JsonSerialisable
{
    public Playmat? playmat;
    public CardBack? cardBack;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(playmat);
        writer.Write(cardBack);
    }

    public void Deserialise(NetworkReader reader)
    {
        playmat = reader.ReadScriptableObject<Playmat>();
        cardBack = reader.ReadScriptableObject<CardBack>();
    }

    public void WriteJson(SimpleJsonWriter writer)
    {
        if (playmat is not null)
            writer.AddProperty("pm", playmat.PayoutId);
        if (cardBack is not null)
            writer.AddProperty("cb", cardBack.PayoutId);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        PayoutCatalog.Instance.TryGetPayoutAsset(reader.GetPropertyOrDefault<string?>("pm"), out playmat);
        PayoutCatalog.Instance.TryGetPayoutAsset(reader.GetPropertyOrDefault<string?>("cb"), out cardBack);
    }
}
