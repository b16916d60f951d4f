using System.Security.Cryptography;
using System.Xml.Linq;
using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>
/// The pair of keys for logins, and the files that hold it. A process that is server and client in one has no need of
/// files: <c>World.Get&lt;LoginKeys&gt;()</c> is a pair that ends with it.
/// </summary>
public sealed class LoginKeys
{
    private static readonly (string Name, Func<RSAParameters, byte[]?> Get)[] privateParts =
    [
        ("P", key => key.P),
        ("Q", key => key.Q),
        ("D", key => key.D),
        ("DP", key => key.DP),
        ("DQ", key => key.DQ),
        ("InverseQ", key => key.InverseQ),
        ("Modulus", key => key.Modulus),
        ("Exponent", key => key.Exponent),
    ];

    public LoginKeys()
        : this(keySize: 2048) { }

    public LoginKeys(int keySize)
    {
        using var rsa = RSA.Create(keySize);
        PrivateKey = rsa.ExportParameters(includePrivateParameters: true);
    }

    /// <summary>Only for the server.</summary>
    public RSAParameters PrivateKey { get; }

    public RSAParameters PublicKey => new() { Modulus = PrivateKey.Modulus, Exponent = PrivateKey.Exponent };

    /// <summary>
    /// Writes the private key for the server and the public key for clients. Do not commit either file.
    /// </summary>
    public void Write(string privateKeyFile, string publicKeyFile)
    {
        AtomicFile.Write(
            publicKeyFile,
            new JObject
            {
                [nameof(RSAParameters.Modulus)] = Convert.ToBase64String(PrivateKey.Modulus!),
                [nameof(RSAParameters.Exponent)] = Convert.ToBase64String(PrivateKey.Exponent!),
            }.ToString()
        );

        // Written last, because its presence is taken to mean that the pair is complete.
        AtomicFile.Write(
            privateKeyFile,
            new XElement(
                "RSAParameters",
                privateParts.Select(part => new XElement(part.Name, Convert.ToBase64String(part.Get(PrivateKey)!)))
            ).ToString(),
            ownerOnly: true
        );
    }

    internal static RSAParameters ReadPrivateKey(string xml)
    {
        var root = XDocument.Parse(xml).Root!;
        return new RSAParameters
        {
            P = Read("P"),
            Q = Read("Q"),
            D = Read("D"),
            DP = Read("DP"),
            DQ = Read("DQ"),
            InverseQ = Read("InverseQ"),
            Modulus = Read("Modulus"),
            Exponent = Read("Exponent"),
        };

        byte[] Read(string name) =>
            Convert.FromBase64String(root.Element(name)?.Value ?? throw new InvalidDataException($"The key has no {name}"));
    }

    public static RSAParameters ReadPublicKey(string json)
    {
        var document = SimpleJsonLoader.ParseJObject(json);
        return new RSAParameters { Modulus = Read(nameof(RSAParameters.Modulus)), Exponent = Read(nameof(RSAParameters.Exponent)) };

        byte[] Read(string name) =>
            Convert.FromBase64String((string?)document[name] ?? throw new InvalidDataException($"The key has no {name}"));
    }
}
