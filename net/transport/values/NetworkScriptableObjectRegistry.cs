namespace Tarvel;

/// <summary>
/// Gives content assets their network ids. The ids follow the order of registration, so server and client must register the same
/// groups in the same order at start-up.
/// </summary>
public sealed class NetworkScriptableObjectRegistry : MonoSingleton<NetworkScriptableObjectRegistry>
{
    private const int IndexBits = 24;

    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkScriptableObjectRegistry));

    private readonly Dictionary<int, IDataAsset> networkIdToScriptableObject = [];
    private readonly Dictionary<IDataAsset, int> scriptableObjectToNetworkId = new(ReferenceEqualityComparer.Instance);
    private int networkTypeIdCtr = 1;

    /// <summary>Registers a group. Assets that are known already keep their number.</summary>
    public void RegisterScriptableObjects<T>(IEnumerable<T> scriptableObjectsToRegister)
        where T : IDataAsset
    {
        var index = 0;
        foreach (var asset in scriptableObjectsToRegister)
        {
            var networkId = networkTypeIdCtr << IndexBits | index;
            if (!scriptableObjectToNetworkId.TryAdd(asset, networkId))
                continue;
            networkIdToScriptableObject.Add(networkId, asset);
            index++;
        }
        networkTypeIdCtr++;
    }

    /// <summary>0, which stands for none, when the asset is not registered.</summary>
    public int GetScriptableObjectNetworkId(IDataAsset asset)
    {
        if (scriptableObjectToNetworkId.TryGetValue(asset, out var networkId))
            return networkId;
        logger.LogError($"Error getting ScriptableObject NetworkId for {asset.GetType().Name}:{asset.Name}");
        return 0;
    }

    public IDataAsset? GetScriptableObject(int networkId) => networkId == 0 ? null : networkIdToScriptableObject[networkId];
}
