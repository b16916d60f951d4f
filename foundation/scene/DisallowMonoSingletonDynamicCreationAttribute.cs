namespace Tarvel;

/// <summary>
/// Marks a singleton that must come from a scene. Asking for it too early is an error and creates no instance.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class DisallowMonoSingletonDynamicCreationAttribute : Attribute;
