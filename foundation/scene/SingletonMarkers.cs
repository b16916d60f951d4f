namespace Tarvel;

/// <summary>This singleton comes from a scene: asking for it too early is a mistake and must not make a second one.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class DisallowMonoSingletonDynamicCreationAttribute : Attribute;

/// <summary>This component stays enabled when the application quits.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ExcludeFromBruteForceDisableAttribute : Attribute;
