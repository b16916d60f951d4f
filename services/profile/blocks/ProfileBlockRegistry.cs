using System.Reflection;

namespace Tarvel.Infrastructure;

/// <summary>A world's table of declared profile blocks. Code asks it through <see cref="Profile"/>.</summary>
public sealed class ProfileBlockRegistry
{
    private static readonly Logger logger = Logging.GetLogger(typeof(Profile));

    /// <summary>Registers every <see cref="ProfileContainer"/> of the program.</summary>
    public ProfileBlockRegistry()
        : this(KnownTypes.ThatAre<ProfileContainer>()) { }

    public ProfileBlockRegistry(IEnumerable<Type> containerTypes)
    {
        foreach (var type in containerTypes)
            Register(type);
    }

    internal Dictionary<Type, ProfileBlockAttribute> AttributesByType { get; } = [];

    internal Dictionary<string, Type> TypesByBlockId { get; } = [];

    internal Dictionary<string, string> ParentProfileTypes { get; } = [];

    private void Register(Type type)
    {
        if (type.GetCustomAttribute<ProfileBlockAttribute>() is not { } block)
        {
            logger.LogError($"Profile: ProfileBlock with missing ProfileBlockAttribute. Type: {type.FullName}");
            return;
        }
        if (!TypesByBlockId.TryAdd(block.blockName, type))
        {
            logger.LogError($"Profile: ProfileBlock with duplicate id {block.blockName}. Type: {type.FullName}");
            return;
        }
        AttributesByType.Add(type, block);
        new VersionGraph(type, block.blockVersion, block.oldestSupportedVersion).Validate();
    }
}
