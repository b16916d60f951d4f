namespace Tarvel;

/// <summary>This singleton comes from a scene: asking for it too early is a mistake and must not make a second one.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class DisallowMonoSingletonDynamicCreationAttribute : Attribute;
