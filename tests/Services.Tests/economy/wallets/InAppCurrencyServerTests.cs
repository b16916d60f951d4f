/// <summary>
/// Checks the wallet's arithmetic: how a payment is split between hard and soft credit, and how
/// grants behave at the limits of int.
/// </summary>
public class InAppCurrencyServerTests
{
    /// <summary>
    /// Paying 12 takes all 5 hard and then 7 soft, leaving 3, with one event for each balance
    /// changed. A refused payment changes neither balance, and paying 0 succeeds silently.
    /// </summary>
    [Theory]
    [InlineData(0, true, 5, 10, 0)]
    [InlineData(3, true, 2, 10, 1)]
    [InlineData(5, true, 0, 10, 1)]
    [InlineData(12, true, 0, 3, 2)]
    [InlineData(16, false, 5, 10, 0)]
    [InlineData(-1, false, 5, 10, 0)]
    public void HardCreditIsSpentFirst(int amount, bool isPaid, int hard, int soft, int expectedEvents)
    {
        var wallet = new InAppCurrencyServer { HardCredit = 5, SoftCredit = 10 };
        var events = 0;
        wallet.OnModified += () => events++;

        wallet.TrySpendCurrency(amount).ShouldBe(isPaid);

        (wallet.HardCredit, wallet.SoftCredit, events).ShouldBe((hard, soft, expectedEvents));
    }

    [Fact]
    public void AGrantIsNeverNegativeAndNeverWraps()
    {
        var wallet = new InAppCurrencyServer { HardCredit = 5, SoftCredit = 10 };
        Should.Throw<InvalidOperationException>(() => wallet.AddSoftCurrency(-1));
        Should.Throw<InvalidOperationException>(() => wallet.AddHardCurrency(-1));

        // 10 more than int.MaxValue must stop at the maximum, and so must the sum with hard
        // credit.
        wallet.AddSoftCurrency(int.MaxValue);
        wallet.AddHardCurrency(1);

        wallet.Credit.ShouldBe(int.MaxValue);
    }
}
