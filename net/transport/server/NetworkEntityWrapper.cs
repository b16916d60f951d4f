using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <summary>An entity of the server and the connections that hold it.</summary>
public sealed class NetworkEntityWrapper(NetworkEntity networkEntity)
{
    public NetworkEntity networkEntity { get; } = networkEntity;

    public HashSet<NetworkConnection> networkVisibility { get; internal set; } = [];
}

/// <summary>The entities in the order in which they came, and by their id.</summary>
public sealed class OrderedNetworkWrapperCollection : IReadOnlyList<NetworkEntityWrapper>
{
    private readonly List<NetworkEntityWrapper> ordered = [];
    private readonly Dictionary<int, NetworkEntityWrapper> byId = [];

    public int Count => ordered.Count;

    public NetworkEntityWrapper this[int place] => ordered[place];

    public bool TryGetValue(int networkId, [MaybeNullWhen(false)] out NetworkEntityWrapper wrapper) =>
        byId.TryGetValue(networkId, out wrapper);

    public void Add(NetworkEntityWrapper wrapper)
    {
        byId.Add(wrapper.networkEntity.networkId, wrapper);
        ordered.Add(wrapper);
    }

    public void Remove(int networkId)
    {
        if (byId.Remove(networkId, out var wrapper))
            ordered.Remove(wrapper);
    }

    public IEnumerator<NetworkEntityWrapper> GetEnumerator() => ordered.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => ordered.GetEnumerator();
}
