namespace Art;

/// <summary>What players show each other: faces in a match, seals on a profile.</summary>
public static class Tokens
{
    private const string Eyes = "M11.6 16a2.4 2.9 0 1 0 4.8 0a2.4 2.9 0 1 0 -4.8 0ZM23.6 16a2.4 2.9 0 1 0 4.8 0a2.4 2.9 0 1 0 -4.8 0Z";

    /// <summary>Filled features, and those that are drawn as lines.</summary>
    private static readonly Dictionary<string, (string Filled, string Lines)> Faces = new()
    {
        ["smile"] = (Eyes, "M11 23.5C14 31 26 31 29 23.5"),
        ["laugh"] = ("M10.5 22H29.5C29.5 33 10.5 33 10.5 22Z", "M10.5 17C11.5 13 15.5 13 16.5 17M23.5 17C24.5 13 28.5 13 29.5 17"),
        ["sad"] = (Eyes, "M12 29.5C15 23.5 25 23.5 28 29.5"),
        ["angry"] = (Eyes, "M9.5 9.5L17 13M30.5 9.5L23 13M13 27.5H27"),
        ["surprised"] = (Eyes + "M16 26.5a4 4.6 0 1 0 8 0a4 4.6 0 1 0 -8 0Z", "M10.5 9.6C12 8 15 8 16.5 9.4M23.5 9.4C25 8 28 8 29.5 9.6"),
        ["wink"] = ("M11.6 16a2.4 2.9 0 1 0 4.8 0a2.4 2.9 0 1 0 -4.8 0Z", "M23 16.5C25 14.5 27 14.5 29 16.5M12 24C15 30 25 30 28.5 22.5"),
        ["bored"] = ("", "M10.5 16H16.5M23.5 16H29.5M14 27H26"),
    };

    private static readonly (string Icon, string Wax)[] Seals =
    [
        ("dragon-head", "ember"),
        ("owl", "ink"),
        ("fox-head", "copper"),
        ("wolf-head", "steel"),
        ("raven", "black"),
        ("tiger-head", "amber"),
        ("crown", "wine"),
        ("anvil", "umber"),
        ("hourglass", "brass"),
        ("lotus", "rose"),
        ("oak-leaf", "leaf"),
        ("crescent-blade", "violet"),
        ("trident", "azure"),
        ("thor-hammer", "gold"),
        ("death-skull", "plum"),
        ("sunflower", "lime"),
        ("snail", "moss"),
        ("feather", "ice"),
        ("unlit-bomb", "red"),
        ("sea-turtle", "jade"),
    ];

    public static IEnumerable<Piece> All()
    {
        foreach (var (name, (filled, lines)) in Faces)
            yield return new(
                $"emote-{name}",
                40,
                40,
                picture =>
                {
                    picture.Lay(
                        Carving.Metal with
                        {
                            Relief = 0,
                            Swell = 0.5f,
                            Softness = 0.5f,
                            Shadow = 0.9f,
                            ShadowSize = 1.4f,
                        },
                        Drawn.Circle(20, 20, 17.5f)
                    );
                    picture.Lay(
                        Carving.Ivory with
                        {
                            Ramp = "#040204 #140808 #2C1410 #5C3424 #A87850",
                            Shadow = 0.3f,
                            ShadowSize = 0.5f,
                        },
                        (canvas, paint) =>
                        {
                            Carving.Stroke(canvas, paint, lines, 2.6f);
                            if (filled.Length > 0)
                                Carving.Fill(canvas, paint, filled);
                        }
                    );
                },
                5
            );
        for (var i = 0; i < Seals.Length; i++)
        {
            var (icon, wax) = Seals[i];
            yield return new($"stamp-{icon}", 80, 80, picture => Seal(picture, icon, wax), 3) { Seed = 7 + i };
        }
    }

    /// <summary>Sealing wax: pressed flat in the middle, swollen and uneven at the rim.</summary>
    private static void Seal(Picture picture, string icon, string wax)
    {
        var random = new SeededRandom(picture.Seed * 5);
        var rim = new System.Text.StringBuilder();
        const int bulges = 9;
        for (var i = 0; i < bulges; i++)
        {
            float angle = (i + random.Next() * 0.5f) * 2 * MathF.PI / bulges,
                reach = 22 + random.Next() * 4;
            rim.Append(Drawn.Circle(40 + MathF.Cos(angle) * reach, 40 + MathF.Sin(angle) * reach, 11));
        }
        var soft = Carving.Enamel with { Ramp = wax, Gloss = 0.4f, Gain = 0.8f, Shadow = 1, ShadowSize = 2.4f };
        picture
            .Lay(soft with { Swell = 0.5f, Softness = 1 }, rim + Drawn.Circle(40, 40, 26))
            .Lay(soft with { Swell = 0.12f, Gain = 0.62f, Shadow = 0.5f, ShadowSize = 1.4f }, Drawn.Circle(40, 40, 25))
            .Lay(
                soft with
                {
                    Relief = 1,
                    Swell = 0.2f,
                    Depth = 5,
                    Softness = 0.3f,
                    Gain = 1.15f,
                    Shadow = 0.7f,
                    ShadowSize = 1,
                    Close = 1,
                },
                new Shape
                {
                    Icon = icon,
                    X = 40,
                    Y = 40,
                    Size = 38,
                }
            );
    }
}
