/// <summary>The colour of a button of the <see cref="UIPopupDialog"/>.</summary>
public enum GradientType
{
    Green,
    Red,
    Blue,
}
