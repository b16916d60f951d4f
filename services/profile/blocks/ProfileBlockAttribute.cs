namespace Tarvel.Infrastructure;

/// <summary>Declares the block in which a <see cref="ProfileContainer"/> keeps its state.</summary>
/// <param name="oldestSupportedVersion">-1 means the same as <paramref name="blockVersion"/>.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ProfileBlockAttribute(string blockName, int blockVersion, int oldestSupportedVersion = -1, params string[] tags)
    : Attribute
{
    /// <summary>The block's key in every stored profile. Renaming it loses the saved data.</summary>
    public string blockName { get; } = blockName;

    /// <summary>The current version of the block's JSON layout.</summary>
    public int blockVersion { get; } = blockVersion;

    /// <summary>The oldest stored version that <see cref="UpversionTriggerAttribute"/> methods can upgrade.</summary>
    public int oldestSupportedVersion { get; } = oldestSupportedVersion == -1 ? blockVersion : oldestSupportedVersion;

    public IReadOnlyList<string> tags { get; } = tags;
}
