/// <summary>The type families of the game. Text that names none is set in the third, the one for reading.</summary>
public sealed class Lettering
{
    /// <summary>Grenze hides the digits that stand as high as its capitals behind its other glyphs.</summary>
    private const ushort LiningZero = 477;

    /// <summary>Numbers, titles and buttons.</summary>
    public Font Titles { get; } = Load("Grenze-ExtraBold");

    public Font Names { get; } = Load("Grenze-SemiBold");

    /// <summary>A soft edge that keeps light letters readable on any picture.</summary>
    public static GlyphStyle Shadow { get; } =
        new()
        {
            ShadowOffset = new(0, -0.06f),
            ShadowBlur = 0.08f,
            ShadowColor = new Color32(0, 0, 0),
        };

    /// <summary>The dark rim of the numbers on stones and hearts.</summary>
    public static GlyphStyle Rim { get; } = Shadow with { OutlineWidth = 0.07f, OutlineColor = Color32.Parse("#140A10") };

    private static Font Load(string name) =>
        new(FontFace.Load(Path.Combine(World.Current.Application.ContentFolder, "fonts", name + ".ttf"), LiningZero));
}
