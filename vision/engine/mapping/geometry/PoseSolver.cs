namespace Tarvel.Vision;

/// <summary>A known point and the pixel at which a frame shows it.</summary>
internal readonly record struct PointMatch(Vector3 Point, Vector2 Pixel);

/// <summary>Finds a camera's pose from known points, by Gauss-Newton steps from a guess.</summary>
internal static class PoseSolver
{
    private const int MaxIterations = 12;
    private const float ConvergedStep = 2e-5f;

    public static View Refine(View view, IReadOnlyList<PointMatch> matches)
    {
        Span<double> byPose = stackalloc double[12];
        Span<double> byPoint = stackalloc double[6];
        Span<double> matrix = stackalloc double[36];
        Span<double> step = stackalloc double[6];
        for (var iteration = 0; iteration < MaxIterations; iteration++)
        {
            matrix.Clear();
            step.Clear();
            foreach (var (point, pixel) in matches)
                if (view.TryLinearise(point, pixel, byPose, byPoint, out var residual))
                    LeastSquares.Accumulate(matrix, step, 0, byPose, residual);
            LeastSquares.Damp(matrix, step.Length, share: 0);
            if (!LeastSquares.TrySolve(matrix, step))
                break;
            view = view with { Pose = view.Pose.Moved(step) };

            var largest = 0.0;
            foreach (var value in step)
                largest = Math.Max(largest, Math.Abs(value));
            if (largest < ConvergedStep)
                break;
        }
        return view;
    }
}
