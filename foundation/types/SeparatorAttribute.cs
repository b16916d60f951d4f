namespace Tarvel;

/// <summary>Tells an authoring tool to draw a line above a field: <c>[Separator]</c>. Has no effect at run time.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SeparatorAttribute : Attribute;
