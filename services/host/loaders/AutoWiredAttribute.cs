namespace Tarvel.Infrastructure;

/// <summary>Marks a field that the login fills with the component of the field's type on the same player entity.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AutoWiredAttribute : Attribute;
