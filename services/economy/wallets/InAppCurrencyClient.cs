namespace Tarvel.Infrastructure;

/// <summary>The client's mirror of a wallet.</summary>
public sealed class InAppCurrencyClient : InAppCurrency
{
    private static readonly Logger logger = Logging.GetLogger(typeof(InAppCurrencyClient));

    private int _credit;

    /// <summary>Raised with the new total.</summary>
    public event Action<int>? OnValueChanged;

    public override int Credit => _credit;

    public override void DeserialiseState(NetworkReader reader)
    {
        var credit = reader.ReadInt32();
        if (credit == _credit)
            return;
        _credit = credit;
        logger.Raise(OnValueChanged, credit);
    }
}
