/// <summary>
/// The rotation, scale and shift that lay an estimated path over the true one. One camera can know none of them. The rotation
/// comes from the camera's orientations, since a straight path would leave it open.
/// </summary>
public sealed class PathAlignment
{
    private readonly Quaternion rotation;
    private readonly Vector3 estimatedCentre;
    private readonly Vector3 trueCentre;

    public PathAlignment(IReadOnlyList<MappingRig.Pose> poses, Func<double, CameraPose?> truthAt)
    {
        var truths = poses.Select(pose => truthAt(pose.Seconds)!.Value).ToList();
        var turns = poses.Zip(truths, static (pose, truth) => truth.Rotation * Quaternion.Inverse(NegateY(pose.Rotation))).ToList();
        rotation = Quaternion.Normalize(turns.Aggregate(static (sum, turn) => sum + (Quaternion.Dot(sum, turn) < 0 ? -turn : turn)));
        estimatedCentre = poses.Aggregate(Vector3.Zero, static (sum, pose) => sum + pose.Position) / poses.Count;
        trueCentre = truths.Aggregate(Vector3.Zero, static (sum, truth) => sum + truth.Position) / poses.Count;

        var offsets = poses.Select(pose => DirectionToRoom(pose.Position - estimatedCentre)).ToList();
        var agreement = offsets.Zip(truths, (offset, truth) => Vector3.Dot(offset, truth.Position - trueCentre)).Sum();
        MetresPerUnit = agreement / offsets.Sum(static offset => offset.LengthSquared());

        ErrorMetres = MathF.Sqrt(
            poses.Zip(truths, (pose, truth) => Vector3.DistanceSquared(ToRoom(pose.Position), truth.Position)).Average()
        );
        LengthMetres = truths.Zip(truths.Skip(1), static (from, to) => Vector3.Distance(from.Position, to.Position)).Sum();
    }

    public float MetresPerUnit { get; }

    /// <summary>The root mean square of the distances between the two paths.</summary>
    public float ErrorMetres { get; }

    public float LengthMetres { get; }

    public float ErrorShare => ErrorMetres / LengthMetres;

    /// <summary>From a published position to the room's axes and metres.</summary>
    public Vector3 ToRoom(Vector3 inScene) => trueCentre + DirectionToRoom(inScene - estimatedCentre) * MetresPerUnit;

    public Vector3 DirectionToRoom(Vector3 inScene) => Vector3.Transform(inScene with { Y = -inScene.Y }, rotation);

    private static Quaternion NegateY(Quaternion rotation) => new(-rotation.X, rotation.Y, -rotation.Z, rotation.W);
}
