/// <summary>The fonts of the game. A label without a font uses the body font, <see cref="Fonts.Default"/>.</summary>
public sealed class Lettering
{
    /// <summary>The glyph index of the first lining digit in Grenze, whose default digits are old-style.</summary>
    private const ushort LiningZero = 477;

    /// <summary>Numbers, titles and buttons.</summary>
    public Font Titles { get; } = Load("Grenze-ExtraBold");

    public Font Names { get; } = Load("Grenze-SemiBold");

    /// <summary>The bold cut of the body font, for amounts and counts.</summary>
    public Font Bold { get; } = new(Body.Bold) { Fallbacks = Body.Fallbacks };

    private static Font Body => World.Current.Get<Fonts>().Default;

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

    private static Font Load(string name)
    {
        var face = FontFace.Load(Path.Combine(World.Current.Application.ContentFolder, "fonts", name + ".ttf"), LiningZero);
        return new Font(face) { Fallbacks = [Body.Bold, .. Body.Fallbacks] };
    }
}
