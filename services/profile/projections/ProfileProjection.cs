namespace Tarvel.Infrastructure;

/// <summary>A read-only view of some blocks of a profile, filled by <see cref="ProfileProjectionLoader"/>.</summary>
public interface ProfileProjection
{
    void ProjectProfileId(ProfileId profileId);

    /// <summary>Called only for profile types that have a parent.</summary>
    void ProjectParentId(ProfileId parentId);

    void ProjectExternalId(string? externalId);

    /// <summary>Called only if the profile has a name.</summary>
    void ProjectDisplayName(DisplayName displayName, DisplayNameExternalSource externalSource);

    /// <summary>Receives one block, upgraded to the current version.</summary>
    void ProjectBlock(JsonGameBlock saveBlock);
}

/// <summary>Lists the blocks that a <see cref="ProfileProjection"/> needs, by their container types.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ProfileProjectionAttribute(params Type[] projectedBlockTypes) : Attribute
{
    public IReadOnlyList<Type> projectedBlockTypes { get; } = projectedBlockTypes;
}
