/// <summary>Marks a screen that a toast may navigate away from, because it holds nothing unsaved.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UIToastSafeAttribute : Attribute;
