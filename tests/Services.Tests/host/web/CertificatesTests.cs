using System.Security.Cryptography.X509Certificates;

public sealed class CertificatesTests
{
    /// <summary>Certificates store years from 2050 on in another form than earlier ones.</summary>
    [Theory]
    [InlineData(1971)]
    [InlineData(2049)]
    [InlineData(2950)]
    public void ACertificateIsAcceptedWhateverTheDate(int year)
    {
        using var chain = new X509Chain();
        chain.ChainPolicy = SocketWebTransport.CreateHandler(TestKeys.Authority).SslOptions.CertificateChainPolicy!;
        chain.ChainPolicy.VerificationTime = new DateTime(year, 1, 1);

        chain.Build(TestKeys.Certificate).ShouldBeTrue();
    }
}
