public sealed partial class GameConfig : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write(NumPlayers);
        writer.Write((int)MatchType);
        writer.Write(TutorialID);
        writer.Write(PlayerNames, NetworkTypeNameHandling.None);
        WriteIds(writer, Playmats.Select(static playmat => playmat?.PayoutId));
        WriteIds(writer, CardBacks.Select(static cardBack => cardBack?.PayoutId));
        writer.Write(MinLevel);
    }

    public void Deserialise(NetworkReader reader)
    {
        NumPlayers = reader.ReadInt32();
        MatchType = (MatchmakingType)reader.ReadInt32();
        TutorialID = reader.ReadInt32();
        PlayerNames = [.. reader.ReadList<string>()];
        Playmats = ReadIds<Playmat>(reader, static (playmat, id) => playmat.PayoutId == id);
        CardBacks = ReadIds<CardBack>(reader, static (cardBack, id) => cardBack.PayoutId == id);
        MinLevel = reader.ReadInt32();
    }

    private static void WriteIds(NetworkWriter writer, IEnumerable<string?> ids)
    {
        var all = ids.ToArray();
        writer.Write((byte)all.Length);
        foreach (var id in all)
            writer.Write(id ?? "");
    }

    /// <summary>Reads asset ids. Ids that this build does not know, such as a newer card back, are left out.</summary>
    private static T?[] ReadIds<T>(NetworkReader reader, Func<T, string, bool> has)
        where T : class
    {
        var all = new T?[reader.ReadByte()];
        for (var i = 0; i < all.Length; i++)
            if (reader.ReadString() is { Length: > 0 } id)
                all[i] = World.Current.Resources.GetAll<T>().FirstOrDefault(asset => has(asset, id));
        return all;
    }
}
