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

/// <summary>The hand cards that pay for a combo.</summary>
public sealed partial class ComboPaymentResult(List<int> payment, bool cancelled)
{
    public ComboPaymentResult()
        : this([], cancelled: false) { }

    public List<int> Payment { get; set; } = payment;

    public bool Cancelled { get; set; } = cancelled;
}
