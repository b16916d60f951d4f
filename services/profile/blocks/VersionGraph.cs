using System.Reflection;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The versions of one block and the upgrade methods between them. Links point from newer to older versions.</summary>
internal sealed class VersionGraph
{
    private const BindingFlags UpgradeMethods = BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private static readonly Logger logger = Logging.GetLogger(typeof(VersionGraph));

    private readonly Type type;
    private readonly VersionGraphNode[] nodesInVersionOrder;

    public VersionGraph(Type containerType, int currentVersion, int oldestVersion)
    {
        type = containerType;
        var versions = Enumerable.Range(oldestVersion, currentVersion - oldestVersion + 1);
        nodesInVersionOrder = [.. versions.Select(version => new VersionGraphNode(version))];

        foreach (var method in type.GetMethods(UpgradeMethods))
        {
            if (method.GetCustomAttribute<UpversionTriggerAttribute>(inherit: false) is not { } trigger)
                continue;
            if (NodeOf(trigger.versionTo) is { } newer && NodeOf(trigger.versionFrom) is { } older && older.version < newer.version)
                newer.links.Add(new VersionGraphLink(method, newer, older));
        }
        FindShortestChains();
    }

    private VersionGraphNode CurrentVersion => nodesInVersionOrder[^1];

    /// <summary>Logs every version that cannot be upgraded to the current one.</summary>
    public void Validate()
    {
        foreach (var node in nodesInVersionOrder.Where(node => !node.visited))
        {
            logger.LogError(
                $"UpversionTrigger: No upversion path from version {node.version} to current version {CurrentVersion.version} for type {type.FullName}"
            );
        }
    }

    public JContainer? Upgrade(JContainer? data, int fromVersion)
    {
        for (var link = NodeOf(fromVersion)?.parentLink; link is not null; link = link.linkFrom.parentLink)
            data = (JContainer?)link.mInfo.Invoke(null, BindingFlags.DoNotWrapExceptions, binder: null, [data], culture: null);
        return data;
    }

    private VersionGraphNode? NodeOf(int version) => Array.Find(nodesInVersionOrder, node => node.version == version);

    /// <summary>A breadth-first search from the current version, which gives each reachable node the first step of its upgrade.</summary>
    private void FindShortestChains()
    {
        CurrentVersion.visited = true;
        var links = new Queue<VersionGraphLink>(CurrentVersion.links);
        while (links.TryDequeue(out var link))
        {
            var node = link.linkTo;
            if (node.visited)
                continue;
            node.visited = true;
            node.parentLink = link;
            node.links.ForEach(links.Enqueue);
        }
    }

    private sealed class VersionGraphNode(int version)
    {
        public readonly int version = version;
        public readonly List<VersionGraphLink> links = [];
        public bool visited;
        public VersionGraphLink? parentLink;
    }

    private sealed record VersionGraphLink(MethodInfo mInfo, VersionGraphNode linkFrom, VersionGraphNode linkTo);
}
