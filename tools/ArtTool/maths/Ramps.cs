namespace Art;

/// <summary>Five steps each: deep shade, shade, body, light, glint.</summary>
public static class Ramps
{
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
        ["flame"] = "#5A0A02 #D8380A #FF9420 #FFE27A #FFFFFF",
    };
}
