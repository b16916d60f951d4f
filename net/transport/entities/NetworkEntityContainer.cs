using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <summary>One side of the network as the owner of its entities: the server, or a client.</summary>
public interface NetworkEntityContainer
{
    bool TryGetNetworkEntityById(int networkId, [NotNullWhen(true)] out NetworkEntity? entity);

    IEnumerable<T> GetNetworkEntitiesOfType<T>()
        where T : class;
}
