namespace Tarvel.Vision;

/// <summary>How a card bends in the hand: like a part of a cylinder.</summary>
/// <param name="Millimetres">How far its middle stands out towards the camera, against its ends. Negative: away from it.</param>
/// <param name="Angle">The direction in which it curves, in degrees. 0 is along the card's width.</param>
public readonly record struct Bow(float Millimetres, float Angle)
{
    private const int StripCount = 20;

    private Vector2 Direction
    {
        get
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Angle));
            return new Vector2(cos, sin);
        }
    }

    /// <summary>The size of a card along <see cref="Direction"/>.</summary>
    private float Length => Vector2.Dot(Vector2.Abs(Direction), PrintedCard.Size);

    /// <summary>Divides the card into strips that are nearly flat.</summary>
    /// <returns>For each strip its ends, in millimetres from the card's middle, and the pose of a flat card that touches it there.</returns>
    public IEnumerable<(float From, float To, PlanePose Pose)> CutIntoStrips(PlanePose pose)
    {
        var width = Length / StripCount;
        for (var i = 0; i < StripCount; i++)
        {
            var from = i * width - Length / 2;
            yield return (from, from + width, TouchAt(pose, from + width / 2));
        }
    }

    private PlanePose TouchAt(PlanePose pose, float along)
    {
        var radius = (Length * Length / 4 + Millimetres * Millimetres) / (2 * Millimetres);
        var (sin, cos) = MathF.SinCos(along / radius);
        var direction = new Vector3(Direction, 0);

        // On average, the card lies in the plane of its pose.
        var depth = radius * (1 - cos) - Millimetres / 3;
        var point = direction * radius * sin + Vector3.UnitZ * depth;
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.Cross(direction, Vector3.UnitZ), along / radius);
        var centre = point - Vector3.Transform(direction * along, rotation);
        return new PlanePose(pose.Centre + Vector3.Transform(centre, pose.Rotation) / 1000, pose.Rotation * rotation);
    }
}
