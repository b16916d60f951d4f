using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <summary>The entities in the order in which they came, and by their id.</summary>
public sealed class OrderedNetworkWrapperCollection : IReadOnlyList<NetworkEntityWrapper>
{
    private readonly List<NetworkEntityWrapper> ordered = [];
    private readonly List<NetworkEntityWrapper> shared = [];
    private readonly Dictionary<int, NetworkEntityWrapper> byId = [];

    public int Count => ordered.Count;

    /// <summary>The entities other than private players, in order.</summary>
    internal IReadOnlyList<NetworkEntityWrapper> Shared => shared;

    public NetworkEntityWrapper this[int index] => ordered[index];

    public bool TryGetValue(int networkId, [MaybeNullWhen(false)] out NetworkEntityWrapper wrapper) =>
        byId.TryGetValue(networkId, out wrapper);

    public void Add(NetworkEntityWrapper wrapper)
    {
        byId.Add(wrapper.networkEntity.networkId, wrapper);
        ordered.Add(wrapper);
        if (!wrapper.IsPrivatePlayer)
            shared.Add(wrapper);
    }

    public void Remove(int networkId)
    {
        if (!byId.Remove(networkId, out var wrapper))
            return;
        ordered.Remove(wrapper);
        if (!wrapper.IsPrivatePlayer)
            shared.Remove(wrapper);
    }

    public IEnumerator<NetworkEntityWrapper> GetEnumerator() => ordered.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => ordered.GetEnumerator();
}
