namespace Tarvel;

/// <summary>This component stays enabled when the application quits.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ExcludeFromBruteForceDisableAttribute : Attribute;
