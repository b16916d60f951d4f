/// <summary>The wire form of one player's side of the board. Of the deck it holds only the size.</summary>
public sealed class SyncablePlayerState : NetworkSerialisable
{
    public int Health { get; set; }

    public SyncableAbilityCard? Hero { get; set; }

    public IReadOnlyList<SyncableAbilityCard> Items { get; set; } = [];

    public IReadOnlyList<ICard> Hand { get; set; } = [];

    public IReadOnlyList<SyncableBuffCard> Buffs { get; set; } = [];

    /// <summary>The whole pile, its top first.</summary>
    public IReadOnlyList<ICard> Discards { get; set; } = [];

    public IReadOnlyList<ICard> LastDiscards { get; set; } = [];

    public int DeckCount { get; set; }

    /// <summary>
    /// Returns this state as other players may see it: hand and discard pile are face down, except for the latest discards.
    /// </summary>
    public SyncablePlayerState SeenByOthers()
    {
        var seen = (SyncablePlayerState)MemberwiseClone();
        seen.Hand = FaceDown(Hand);
        seen.Discards = FaceDown(Discards);
        return seen;

        static IReadOnlyList<ICard> FaceDown(IReadOnlyList<ICard> cards) => [.. cards.Select(static _ => Hidden)];
    }

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)Health);
        writer.Write(Hero);
        writer.WriteRecords(Items);
        Hand.Write(writer);
        writer.WriteRecords(Buffs);
        Discards.Write(writer);
        LastDiscards.Write(writer);
        writer.Write((byte)DeckCount);
    }

    public void Deserialise(NetworkReader reader)
    {
        Health = reader.ReadByte();
        Hero = reader.ReadNetworkSerialisable<SyncableAbilityCard>();
        Items = reader.ReadRecords<SyncableAbilityCard>();
        Hand = reader.ReadCards();
        Buffs = reader.ReadRecords<SyncableBuffCard>();
        Discards = reader.ReadCards();
        LastDiscards = reader.ReadCards();
        DeckCount = reader.ReadByte();
    }

    private static readonly SyncableCard Hidden = new();
}

public static class SyncableClientExtensions
{
    public static PlayerStateProvider ToPlayerState(this SyncablePlayerState state) =>
        new()
        {
            health = state.Health,
            hero = state.Hero,
            items = state.Items,
            hand = state.Hand,
            buffs = state.Buffs,
            discard = state.Discards,
            lastDiscards = state.LastDiscards,
            deckCount = state.DeckCount,
        };
}
