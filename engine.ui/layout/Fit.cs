namespace Engine.UI;

/// <summary>What a rectangle makes itself as large as.</summary>
public enum Fit
{
    Keep,
    Minimum,
    Preferred,
}
