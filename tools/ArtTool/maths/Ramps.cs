/*
 * Gives names to ramps, as text that Ramp.TryParse looks up before it reads the colours. The text
 * is parsed when a name is used, not when the table is built, so a mistyped colour shows up only
 * when something asks for that ramp. With five colours, the entries sit at 0, 0.25, 0.5, 0.75 and
 * the top of the range: "gold" at 0.5 is exactly #A9692A.
 */
namespace Art;

/// <summary>Five steps each: deep shade, shade, body, light, glint.</summary>
public static class Ramps
{
    /// <summary>
    /// Keys are matched by exact case. A value must be two to eight #RRGGBB colours with single
    /// spaces between them; it is not looked up again, so one entry cannot point to another by
    /// name. Repeating a key raises no error: the later entry replaces the earlier. The emissive
    /// ramps start from a saturated colour instead of near black and end in pure white, so even
    /// their low end shines.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, string> All = new Dictionary<string, string>
    {
        ["silver"] = "#07081A #252C52 #66729E #B4C0DA #F6F9FF",
        ["gold"] = "#140805 #4C2610 #A9692A #E8B55C #FFF3C8",
        ["bone"] = "#0E0A0C #3A2E2C #8A7662 #CDBB98 #FBF3DC",
        ["red"] = "#0C0306 #3C0A12 #8A1C1C #D95A2A #FFD28A",
        ["stone"] = "#08080C #2A2A34 #5F5C62 #A49C94 #EFE6D6",
        ["steel"] = "#06090E #1E2A38 #4F6478 #9CB4C2 #EEFAFF",
        ["brass"] = "#0C0605 #3A2012 #86562A #CF9A4C #FFE9B4",
        ["sea"] = "#020C12 #06343C #0F7472 #4CC4A4 #E2FFE0",
        ["fawn"] = "#0C0504 #341C0E #7C4A22 #CC9254 #FFF0C4",
        ["bark"] = "#070504 #261A12 #5A4128 #987846 #E2CC8C",
        ["night"] = "#040410 #10122E #2A2E5E #5C66A0 #B4C0E8",
        ["black"] = "#020204 #0A0A12 #1C1C2A #40425A #9A9CB8",
        ["plum"] = "#080410 #241034 #54286A #9A5AA4 #F0C0E4",
        ["leaf"] = "#030C06 #0C2C16 #2A6430 #6CAE4C #E4F4A0",
        ["eagle"] = "#0A0710 #2C2434 #6E5C60 #BCA48C #FFF4DC",
        ["umber"] = "#080406 #241412 #54342A #9C6C4C #F0CC9C",
        ["azure"] = "#030A1C #0C2C6C #2468C4 #6CB4F4 #ECF8FF",
        ["violet"] = "#0A0420 #2C1468 #6434B4 #A87CE8 #F4E4FF",
        ["ember"] = "#140404 #4C0C08 #A42410 #F06C2C #FFE0A0",
        ["rose"] = "#18040E #5C1034 #B43468 #F07CA0 #FFE4E8",
        ["jade"] = "#02100C #0C4434 #24906C #74D8AC #F0FFF4",
        ["amber"] = "#180802 #5C2404 #C06410 #FFB03C #FFF4C4",
        ["copper"] = "#140604 #4C1C10 #A04C2C #E09468 #FFE8D4",
        ["ice"] = "#04101C #1C4C6C #5CA0C4 #B4E4F4 #FFFFFF",
        ["lime"] = "#0A1002 #304808 #74981C #C4DC54 #FFFFD8",
        ["coral"] = "#1C0604 #6C2018 #D05C44 #FFA484 #FFF0E0",
        ["moss"] = "#060A04 #1C2C14 #4C6430 #94A45C #ECF0B8",
        ["sand"] = "#100A06 #443020 #94744C #D8B884 #FFF8E0",
        ["ivory"] = "#1C1410 #5C4C3C #B0A084 #ECDFC0 #FFFFFF",
        ["ink"] = "#020208 #0C0C24 #20244C #4C5488 #A8B0DC",
        ["wine"] = "#10020A #3C0820 #7C1C3C #C0506C #FFC8CC",

        // Emissive ramps
        ["spark"] = "#04206C #1C7CE0 #6CD8FF #E0FCFF #FFFFFF",
        ["sunfire"] = "#8C3404 #F08C18 #FFD060 #FFF4B8 #FFFFFF",
        ["moonfire"] = "#1C2078 #5C6CE0 #B4C4FF #F4F8FF #FFFFFF",
        ["witchfire"] = "#0C3C04 #3CA014 #A8F040 #F0FFB0 #FFFFFF",
        ["soulfire"] = "#044C44 #14A08C #70F0C8 #E4FFF0 #FFFFFF",
        ["voidfire"] = "#3C0464 #9C28D0 #F084FF #FFE0FF #FFFFFF",
        ["flame"] = "#5A0A02 #D8380A #FF9420 #FFE27A #FFFFFF",
    };
}
