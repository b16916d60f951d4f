namespace Tarvel.Infrastructure;

/// <summary>Marks a string field as the name of a scene. It changes nothing at run time.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SceneFieldAttribute : Attribute;
