namespace Tarvel.Infrastructure;

/// <summary>
/// Marks a method that upgrades stored block data: <c>public static JContainer Upversion1To2(JContainer data)</c>, declared
/// on the <see cref="ProfileContainer"/> type itself.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class UpversionTriggerAttribute(int versionFrom, int versionTo) : Attribute
{
    public int versionFrom { get; } = versionFrom;

    public int versionTo { get; } = versionTo;
}
