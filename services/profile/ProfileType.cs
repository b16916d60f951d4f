namespace Tarvel.Infrastructure;

/// <summary>The kinds of profile. Their names are the groups of <see cref="ProfileId"/>. A user is the child of an account.</summary>
public enum ProfileType
{
    Account,
    User,
}

public static class ProfileTypeHelpers
{
    /// <summary>The names of all profile types, in value order.</summary>
    [ProfileId.ProfileTypeProvider]
    public static IEnumerable<string> ProvideProfileTypes() => Enum.GetNames<ProfileType>();
}

/// <summary>Tells an editor that a string holds one of the names of <see cref="profileEnumType"/>.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter)]
public sealed class ProfileTypeAttribute(Type profileEnumType) : Attribute
{
    public Type profileEnumType { get; } = profileEnumType;
}
