/// <summary>Overrides the colours of frames and graphics, and can restore them.</summary>
public sealed class UIRecolourer : Component
{
    private (bool IsEnabled, Color Colour)[]? uiColourStates;

    /// <summary>The skin that frames use while they are recoloured.</summary>
    public TrapeziumFrameSkin? colourableSkin;

    public TrapeziumFrameUI[] trapeziumFrames = [];
    public UIColour[] uiColours = [];

    /// <summary>The colour to apply. Null restores the graphics' own colours.</summary>
    public Color? Colour
    {
        get;
        set
        {
            field = value;
            if (HasObject)
                Apply();
        }
    }

    protected override void OnCreated() => Apply();

    private void Apply()
    {
        uiColourStates ??= [.. uiColours.Select(static colour => (colour.IsEnabled, colour.Colour))];
        foreach (var frame in trapeziumFrames)
            frame.ApplySkin(Colour.HasValue ? colourableSkin : frame.defaultSkin);
        foreach (var (colour, own) in uiColours.Zip(uiColourStates))
            (colour.IsEnabled, colour.Colour) = Colour is { } tint ? (true, tint) : own;
    }
}
