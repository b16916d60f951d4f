/*
 * Writes shapes as SVG path strings, with y growing downwards. Star and Gear place their corners
 * with OnCircle and join them in Polygon, while the round shapes use arcs. Numbers are formatted
 * with the invariant culture, because a decimal comma would change the path. Each result starts
 * with an absolute M and ends with Z, so results can be joined into one path; under the nonzero
 * fill rule, their winding then decides what is a hole.
 */
using System.Globalization;
using SkiaSharp;

namespace Art;

/// <summary>Builds SVG path data for simple geometric shapes.</summary>
public static class SvgPaths
{
    /// <summary>
    /// Starts at the leftmost point and goes around in two half arcs, since SVG draws nothing for
    /// an arc that ends where it starts. It runs counterclockwise on screen.
    /// </summary>
    public static string Circle(float x, float y, float radius) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"M{x - radius} {y}a{radius} {radius} 0 1 0 {2 * radius} 0a{radius} {radius} 0 1 0 {-2 * radius} 0Z"
        );

    /// <summary>
    /// The last two parameters are radii, so the shape is twice as wide and high.
    /// </summary>
    public static string Ellipse(float x, float y, float across, float down) =>
        FormattableString.Invariant($"M{x - across} {y}a{across} {down} 0 1 0 {2 * across} 0a{across} {down} 0 1 0 {-2 * across} 0Z");

    /// <summary>A star whose first point is at the top. <paramref name="waist"/> is the radius between the points, as a fraction.</summary>
    public static string Star(float x, float y, float radius, float waist = 0.37f, int points = 4) =>
        Polygon(Enumerable.Range(0, 2 * points).Select(i => OnCircle(x, y, i % 2 == 0 ? radius : radius * waist, i * 180f / points - 90)));

    /// <summary>A pointed leaf that grows from the origin to the right.</summary>
    public static string Leaf(float length, float width) =>
        FormattableString.Invariant(
            $"M0 0C{length * 0.25f} {-width} {length * 0.7f} {-width * 0.8f} {length} 0C{length * 0.7f} {width * 0.8f} {length * 0.25f} {width} 0 0Z"
        );

    /// <summary>
    /// The radius reaches the tips; the gaps lie at 0.78 of it. Along is a fraction of the step
    /// from tooth to tooth. With 8 teeth a step is 45 degrees: the first tooth rises from 0 to 6.3,
    /// is flat until 18.9 and is down again at 25.2.
    /// </summary>
    public static string Gear(float x, float y, float radius, int teeth)
    {
        (float Along, float Out)[] tooth = [(0, 0.78f), (0.14f, 1), (0.42f, 1), (0.56f, 0.78f)];
        return Polygon(
            Enumerable
                .Range(0, teeth)
                .SelectMany(i => tooth.Select(point => OnCircle(x, y, radius * point.Out, (i + point.Along) * 360 / teeth)))
        );
    }

    /// <summary>
    /// Rounds to two decimals, so very small shapes lose detail. Z draws the last edge, and the
    /// first point need not be repeated.
    /// </summary>
    public static string Polygon(IEnumerable<SKPoint> points) =>
        "M" + string.Join("L", points.Select(point => FormattableString.Invariant($"{point.X:0.00} {point.Y:0.00}"))) + "Z";

    /// <summary>The point at an angle in degrees, clockwise from the right.</summary>
    public static SKPoint OnCircle(float x, float y, float radius, float degrees)
    {
        // At -90 degrees the sine is -1, which gives the point straight above the centre. Star
        // subtracts 90 for this reason.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new(x + cos * radius, y + sin * radius);
    }

    /// <summary>
    /// The inner circle has the opposite sweep flag to Circle, so the windings cancel inside it.
    /// The inner radius must be the smaller one.
    /// </summary>
    public static string Ring(float x, float y, float outer, float inner) =>
        Circle(x, y, outer)
        + string.Create(
            CultureInfo.InvariantCulture,
            $"M{x - inner} {y}a{inner} {inner} 0 1 1 {2 * inner} 0a{inner} {inner} 0 1 1 {-2 * inner} 0Z"
        );

    /// <summary>
    /// Runs clockwise from the top left, against the direction of Hole. The radius may be at most
    /// half the shorter side, 20 for a box of 100 by 40, or the straight edges run backwards.
    /// </summary>
    public static string Box(float x, float y, float width, float height, float radius) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"M{x + radius} {y}H{x + width - radius}A{radius} {radius} 0 0 1 {x + width} {y + radius}V{y + height - radius}A{radius} {radius} 0 0 1 {x + width - radius} {y + height}H{x + radius}A{radius} {radius} 0 0 1 {x} {y + height - radius}V{y + radius}A{radius} {radius} 0 0 1 {x + radius} {y}Z"
        );

    /// <summary>A rounded rectangle with reversed winding. Appended to a larger path, it cuts a hole in it.</summary>
    public static string Hole(float x, float y, float width, float height, float radius) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"M{x + radius} {y}A{radius} {radius} 0 0 0 {x} {y + radius}V{y + height - radius}A{radius} {radius} 0 0 0 {x + radius} {y + height}H{x + width - radius}A{radius} {radius} 0 0 0 {x + width} {y + height - radius}V{y + radius}A{radius} {radius} 0 0 0 {x + width - radius} {y}Z"
        );

    /// <summary>
    /// Draws the outline of a fir around x = 0, from the tip at y = -56 to the foot of the trunk at
    /// 60.
    /// </summary>
    public static string Fir(int seed)
    {
        // Every draw below takes the next number of one sequence, so adding or reordering draws
        // changes the tree of every seed.
        var random = new SeededRandom(seed * 97 + 5);
        var path = new System.Text.StringBuilder("M0 -56");
        var left = new List<string>();
        // Each of the ten tiers gives both sides a branch tip and then a notch nearer the trunk.
        // Without the random part, a branch grows from 4 units at the top to 27.4 at the bottom.
        for (var i = 0; i < 10; i++)
        {
            float y = -50 + i * 9.6f;
            float branch = 4 + i * 2.6f + random.Next() * 2.4f;
            float notch = branch * (0.42f + random.Next() * 0.14f);
            left.Add(Point(-branch - random.Next() * 2, y + 9 + random.Next() * 3));
            left.Add(Point(-notch, y + 8));
            path.Append(Point(branch + random.Next() * 2, y + 9 + random.Next() * 3)).Append(Point(notch, y + 8));
        }
        // The path goes down the right side and around the trunk, so the left points, gathered
        // from the top, must be followed upwards.
        left.Reverse();
        return path.Append("L3 50L3 60L-3 60L-3 50").AppendJoin("", left).Append('Z').ToString();

        static string Point(float x, float y) => string.Create(CultureInfo.InvariantCulture, $"L{x:0.0} {y:0.0}");
    }
}
