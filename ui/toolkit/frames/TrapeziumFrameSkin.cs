/// <summary>The colours of a slanted frame. Each part has four: top left, top right, bottom left, bottom right.</summary>
public sealed class TrapeziumFrameSkin : Asset
{
    public Color[] backGround = [];
    public Color[] rightBar = [];
    public Color[] topBar = [];
    public Color[] leftBar = [];
    public Color[] bottomBar = [];

    /// <summary>The <see cref="ButtonStyle"/> that a carved button shows for this skin. See <see cref="ButtonFace.Frame"/>.</summary>
    public string buttonStyle = ButtonStyle.Lacquer;

    /// <summary>One of those in content/looks.</summary>
    public static TrapeziumFrameSkin Named(string name) =>
        World.Current.Resources.Get<TrapeziumFrameSkin>(name) ?? throw new ArgumentException($"No frame skin is called '{name}'");

    /// <summary>In the order of the elements of a frame.</summary>
    internal Color[][] Parts => [backGround, rightBar, topBar, leftBar, bottomBar];

    protected override void OnLoaded()
    {
        if (Parts.Any(static part => part.Length != 4))
            throw new InvalidDataException($"The skin '{Name}' needs four colours for each of its five parts");
    }
}
