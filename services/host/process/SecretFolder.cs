using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Tarvel.Infrastructure;

/// <summary>A folder of keys that are made at the first run and kept. Only their owner can read them.</summary>
public sealed class SecretFolder(string path)
{
    private const int WordLength = 48;

    public string Path => path;

    /// <summary>Returns the random word in a file.</summary>
    public string GetOrCreateWord(string name)
    {
        var file = PathOf(name);
        if (!File.Exists(file))
            AtomicFile.Write(file, RandomNumberGenerator.GetHexString(WordLength, lowercase: true), ownerOnly: true);
        return File.ReadAllText(file).Trim();
    }

    /// <summary>Returns the certificate, with its private key, in a PKCS#12 file.</summary>
    public X509Certificate2 GetOrCreateCertificate(string name, string? password, Func<X509Certificate2> create)
    {
        var file = PathOf(name);
        if (File.Exists(file))
            return X509CertificateLoader.LoadPkcs12FromFile(file, password);
        var certificate = create();
        AtomicFile.Write(file, certificate.Export(X509ContentType.Pkcs12, password), ownerOnly: true);
        return certificate;
    }

    public string PathOf(string name) => System.IO.Path.Combine(path, name);
}
