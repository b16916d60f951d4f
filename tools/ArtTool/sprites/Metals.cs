/*
 * Holds colour ramps as strings of five colours from dark to light, which become a Ramp where a
 * Body or a painting method takes one. Pearl is a set of three ramps that Treasure adds to a
 * metal.
 */
namespace Art;

public static class Metals
{
    public const string Gold = "#1C0C04 #5C3412 #B87C30 #F0C868 #FFFBE0";
    public const string Steel = "#0A0C12 #2C3440 #687484 #B0BCC8 #FFFFFF";
    public const string Ivory = "#3A2C20 #8C7458 #D0BC94 #F4E8C8 #FFFFFF";
    public const string Lacquer = "#050308 #0E0A14 #1C1626 #3A3048 #7C7090";
    public const string Copper = "#180606 #54180E #A8442A #E88A64 #FFE0D0";
    public const string Verdigris = "#04100E #123C34 #2C8470 #7AD0B4 #EAFFF4";
    public const string Pewter = "#0C0C10 #30323A #6C7078 #AAB0B8 #F4F8FC";
    /// <summary>
    /// Treasure.Chest compares a chest's metal with this string to decide whether Pearl is added,
    /// so that metal has to stay a string until then.
    /// </summary>
    public const string Opal = "#1C1430 #5C4C9C #B48CD8 #F4C8E0 #FFFFFF";
    public const string Blood = "#140204 #48060C #A81420 #E84C44 #FFD0B8";
    public const string Bronze = "#140804 #46220E #8E5426 #D2945A #FFE6C4";
    public const string Grey = "#101010 #484848 #909090 #D0D0D0 #FFFFFF";
    public const string Diamond = "#04182C #0C5C88 #28B4D8 #90F0F8 #FFFFFF";

    /// <summary>Mother-of-pearl runs through pink, gold and aqua.</summary>
    public static readonly Ramp[] Pearl =
    [
        "#1C0C2C #6C2C7C #D070C8 #FFC0EC #FFFFFF",
        "#1C1404 #6C5018 #D0A848 #FFEAA8 #FFFFFF",
        "#04182C #145C7C #48B8D8 #B8F4FF #FFFFFF",
    ];
}
