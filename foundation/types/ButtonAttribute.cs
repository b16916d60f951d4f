namespace Tarvel;

/// <summary>Tells an authoring tool to show a button. Has no effect at run time.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Method)]
public sealed class ButtonAttribute(string? name = null, bool largeButton = false, bool playModeOnly = false) : Attribute
{
    public string? name { get; } = name;

    public bool largeButton { get; } = largeButton;

    public bool playModeOnly { get; } = playModeOnly;
}
