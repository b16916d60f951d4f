namespace Tarvel.Vision;

/// <summary>Three rooms, each filmed by hand along another path and through another lens.</summary>
public static class RoomTours
{
    /// <summary>How long a tour takes. The camera moves on afterwards, but may leave the room.</summary>
    public const double Seconds = 8;

    /// <summary>A saved map of <see cref="AroundTable"/>, relative to the content folder. <c>tools/vision map</c> writes it.</summary>
    public const string ExampleMapPath = "vision/around-table.map";

    public static IReadOnlyList<(string Name, Func<RoomScene> Create)> All { get; } =
    [("around-table", AroundTable), ("towards-table", TowardsTable), ("along-wall", AlongWall)];

    /// <summary>Circles the table, looking down at it. It takes half a minute to come round.</summary>
    public static RoomScene AroundTable() =>
        new(
            RoomScene.Furnish(seed: 1),
            static seconds =>
            {
                var (sin, cos) = MathF.SinCos(0.21f * (float)seconds - 0.8f);
                return HandHeld(new Vector3(1.45f * sin, -1.6f, -1.3f * cos), RoomScene.TableCentre + new Vector3(0, 0.1f, 0), seconds);
            }
        );

    /// <summary>Walks up to the table from a corner of the room, and bends over it.</summary>
    public static RoomScene TowardsTable() =>
        new(
            RoomScene.Furnish(seed: 2),
            static seconds =>
            {
                var progress = (float)(seconds / Seconds);
                var position = new Vector3(-1.7f + 2.3f * progress, -1.65f + 0.25f * progress, -1.9f + 1.1f * progress * progress);
                return HandHeld(position, RoomScene.TableCentre + new Vector3(0.3f * progress - 0.3f, 0, 0.1f), seconds);
            }
        )
        {
            Lens = new Lens(BlurPixels: 1.1f, Noise: 4, Exposure: 0.8f),
        };

    /// <summary>Moves along a wall that fills the frame, so the scene is flat. Then it turns towards a corner of the room.</summary>
    public static RoomScene AlongWall() =>
        new(
            RoomScene.Furnish(seed: 3),
            static seconds =>
            {
                var progress = (float)(seconds / Seconds);
                var position = new Vector3(-1.2f + 2.2f * progress, -1.5f, 0.8f);
                return HandHeld(position, position + new Vector3(1.2f * progress * progress, 0.1f + 0.5f * progress, 1.4f), seconds);
            }
        )
        {
            Lens = new Lens(BlurPixels: 0.7f, Noise: 5),
        };

    /// <summary>
    /// A random room, path and lens. The camera moves along a straight line above the table's height, at 10 to
    /// 30 cm a second, and looks at a point that wanders over the table, the floor or a wall.
    /// </summary>
    public static RoomScene CreateRandom(int seed)
    {
        var random = new Random(seed);
        var start = Between(new Vector3(-1.3f, -1.8f, -1.3f), new Vector3(1.3f, -1.2f, 1.3f));
        var heading = -start with { Y = 0 } + Between(new Vector3(-1, -0.1f, -1), new Vector3(1, 0.1f, 1));
        var velocity = heading.Normalised() * Pick(0.1f, 0.3f);
        var (sin, cos) = MathF.SinCos(Pick(0, MathF.Tau));
        var gaze = new Vector3(sin, Pick(0, 1.5f), cos);
        var gazeVelocity = Between(new Vector3(-0.1f), new Vector3(0.1f));
        var lens = new Lens(BlurPixels: Pick(0.6f, 1.3f), Noise: Pick(2, 6), Exposure: Pick(0.7f, 1.1f));
        return new RoomScene(RoomScene.Furnish(random.Next()), PoseAt) { Lens = lens };

        CameraPose? PoseAt(double seconds)
        {
            var position = start + velocity * (float)seconds;
            return HandHeld(position, position + gaze + gazeVelocity * (float)seconds, seconds);
        }

        float Pick(float min, float max) => float.Lerp(min, max, random.NextSingle());

        Vector3 Between(Vector3 min, Vector3 max) => new(Pick(min.X, max.X), Pick(min.Y, max.Y), Pick(min.Z, max.Z));
    }

    /// <summary>Adds the sway of a hand to a pose.</summary>
    private static CameraPose HandHeld(Vector3 position, Vector3 target, double seconds)
    {
        var sway = Vector3.Sin(new Vector3(3.1f, 5.3f, 4.1f) * (float)seconds);
        var pose = CameraPose.LookingAt(position + sway * 0.008f, target);
        return pose with { Rotation = pose.Rotation * Quaternion.FromEuler(sway.Z * 0.7f, sway.Y * 0.6f, sway.X * 1.5f) };
    }
}
