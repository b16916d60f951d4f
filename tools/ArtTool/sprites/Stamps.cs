/*
 * Builds a recipe for each wax seal and paints it. All pairs an icon with a wax and gives the
 * recipe a seed from its place in the list; Seal reads that seed back from the picture to shape an
 * irregular rim, then lays the rim, a flatter disc and the icon over one another.
 */
namespace Art;

/// <summary>The wax seals that players choose as their stamp.</summary>
public static class Stamps
{
    /// <summary>
    /// The order counts: a seal's index sets its seed, so inserting or moving an entry changes the
    /// rims of others. New seals at the end leave the rest as they are.
    /// </summary>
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

    public static IEnumerable<SpriteRecipe> All()
    {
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
            // Nine bulges sit 40 degrees apart, each shifted by up to half a step. At most 26 + 11
            // = 37 units from the centre, they stay inside the 80-unit sprite, and they overlap
            // the disc of 26 below, so the wax has no gaps.
            float angle = (i + random.Next() * 0.5f) * 2 * MathF.PI / bulges;
            float reach = 22 + random.Next() * 4;
            rim.Append(SvgPaths.Circle(40 + MathF.Cos(angle) * reach, 40 + MathF.Sin(angle) * reach, 11));
        }
        var soft = Carving.Enamel with { Ramp = wax, Gloss = 0.4f, Gain = 0.8f, Shadow = 1, ShadowSize = 2.4f };
        picture
            .Lay(soft with { Swell = 0.5f, Softness = 1 }, rim + SvgPaths.Circle(40, 40, 26))
            .Lay(soft with { Swell = 0.12f, Gain = 0.62f, Shadow = 0.5f, ShadowSize = 1.4f }, SvgPaths.Circle(40, 40, 25))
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
