namespace Tarvel.Vision;

/// <summary>One explanation of how the camera moved from the origin, by about one unit.</summary>
/// <param name="Kind">"Homography" or "Essential".</param>
/// <param name="PointInPlane">The point of the homography's plane that is nearest to the origin; zero without a plane.</param>
/// <param name="Points">For each trail its position; null if the trail does not fit.</param>
/// <param name="SquaredError">The median over the points, each summed over the three views. In square pixels.</param>
internal sealed record MotionHypothesis(string Kind, View Last, Vector3 PointInPlane, Vector3?[] Points, float SquaredError)
{
    public int Support { get; } = Points.Count(static point => point is not null);

    /// <summary>The angle in degrees at which the rays of the two views meet in a point.</summary>
    public float ParallaxOf(Vector3 point) => View.AngleBetween(point, point - Last.Pose.Position);
}
