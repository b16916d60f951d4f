/// <summary>A seat's selection. In an answer about buffs, the id is their owner; otherwise it is the pressed button.</summary>
public sealed partial class SyncableSelection(int playerID, List<int> cards)
{
    public SyncableSelection()
        : this(0, []) { }

    public int PlayerID { get; set; } = playerID;

    public List<int> Cards { get; set; } = cards;
}
