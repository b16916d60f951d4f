namespace Engine.UI;

/// <summary>Which of its content's sizes a <see cref="SizeFitter"/> takes along one axis.</summary>
public enum Fit
{
    Keep,
    Minimum,
    Preferred,
}
