/// <summary>The hand cards that pay for a combo.</summary>
public sealed partial class ComboPaymentResult(List<int> payment, bool cancelled)
{
    public ComboPaymentResult()
        : this([], cancelled: false) { }

    public List<int> Payment { get; set; } = payment;

    public bool Cancelled { get; set; } = cancelled;
}
