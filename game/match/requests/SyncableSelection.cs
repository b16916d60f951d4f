/// <summary>
/// A seat's pick. In an answer about buffs the number is that of their player, in all others that of the pressed button.
/// </summary>
public sealed partial class SyncableSelection(int playerID, List<int> cards)
{
    public SyncableSelection()
        : this(0, []) { }

    public int PlayerID { get; set; } = playerID;

    public List<int> Cards { get; set; } = cards;
}
