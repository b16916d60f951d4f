namespace Tarvel.Infrastructure;

/// <summary>A payout that is counted. Every player has a wallet for each currency.</summary>
public class CurrencyAsset : PayoutAsset
{
    public override PayoutType Type => PayoutType.Currency;
}
