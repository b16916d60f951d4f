namespace Tarvel;

/// <summary>Tells an authoring tool to edit an integer field as flags of an enumeration. Has no effect at run time.</summary>
/// <param name="exclusions">Names of members that are not offered, such as "None".</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class BitMaskAttribute(Type type, params string[] exclusions) : Attribute
{
    public Type type { get; } = type;

    public string[] exclusions { get; } = exclusions;
}
