using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Tarvel.Infrastructure;

/// <summary>The name and the shared secret of a deployment. Every JSON-RPC session presents them first.</summary>
public sealed record NetworkEnvironment(string? name, string? key)
{
    /// <summary>The authority that signs the deployment's certificates. Null trusts the system's authorities.</summary>
    public X509Certificate2? Authority { get; init; }

    /// <summary>Returns whether a peer that presents these values is admitted. An empty key admits nobody.</summary>
    public bool Accepts(string? suppliedName, string? suppliedKey)
    {
        if (string.IsNullOrEmpty(key))
            return false;
        var keyMatches = CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(suppliedKey ?? ""));
        return keyMatches && suppliedName == name;
    }

    /// <summary>Shows neither value: the monitor's name is also its key.</summary>
    public override string ToString() => nameof(NetworkEnvironment);
}
