namespace Tarvel.Vision;

/// <summary>
/// Moves cameras and points together until the points appear where they were seen (Levenberg-Marquardt). Each step first
/// eliminates the points, which leaves a small system of the cameras alone (the Schur complement).
/// </summary>
/// <param name="freeViewCount">So many of the first views may move. The others hold the map in place.</param>
/// <param name="observations">For each point, the views that saw it.</param>
internal sealed class BundleAdjustment(View[] views, int freeViewCount, Vector3[] points, BundleAdjustment.Observation[][] observations)
{
    private const int MaxIterations = 8;
    private const double ConvergedGain = 0.002;

    /// <summary>Caps the cost of one observation, since a point behind a camera has an infinite error.</summary>
    private const float MaxErrorPixels = 50;

    private const int PoseSize = 6;
    private const int PointSize = 3;
    private const int CouplingSize = PoseSize * PointSize;

    private readonly EliminatedPoint[] eliminated = [.. observations.Select(static seen => new EliminatedPoint(seen.Length))];

    public View[] Views { get; private set; } = views;

    public Vector3[] Points { get; private set; } = points;

    public void Run()
    {
        var damping = 1e-5;
        var cost = CostOf(Views, Points);
        for (var iteration = 0; iteration < MaxIterations; iteration++)
        {
            var (movedViews, movedPoints) = Step(damping);
            var newCost = CostOf(movedViews, movedPoints);
            if (!(newCost < cost))
            {
                damping *= 30;
                continue;
            }
            Views = movedViews;
            Points = movedPoints;
            if (cost - newCost < cost * ConvergedGain)
                return;
            cost = newCost;
        }
    }

    private double CostOf(View[] atViews, Vector3[] atPoints)
    {
        var cost = 0.0;
        for (var i = 0; i < atPoints.Length; i++)
            foreach (var (view, pixel) in observations[i])
                cost += LeastSquares.HuberCost(Math.Min(atViews[view].ErrorOf(atPoints[i], pixel), MaxErrorPixels));
        return cost;
    }

    private (View[], Vector3[]) Step(double damping)
    {
        var step = new double[freeViewCount * PoseSize];
        var matrix = new double[step.Length * step.Length];
        for (var i = 0; i < Points.Length; i++)
        {
            Linearise(i, matrix, step);
            if (!TryEliminate(i, damping, matrix, step))
                return (Views, Points);
        }
        LeastSquares.Damp(matrix, step.Length, damping);
        if (!LeastSquares.TrySolve(matrix, step))
            return (Views, Points);

        var movedViews = Views.ToArray();
        for (var i = 0; i < freeViewCount; i++)
            movedViews[i] = Views[i] with { Pose = Views[i].Pose.Moved(step.AsSpan(i * PoseSize, PoseSize)) };
        return (movedViews, [.. Points.Select((point, i) => point + FindPointStep(i, step))]);
    }

    private void Linearise(int index, double[] matrix, double[] vector)
    {
        Span<double> byPose = stackalloc double[2 * PoseSize];
        Span<double> byPoint = stackalloc double[2 * PointSize];
        var point = eliminated[index];
        point.Clear();
        for (var i = 0; i < observations[index].Length; i++)
        {
            var (view, pixel) = observations[index][i];
            if (!Views[view].TryLinearise(Points[index], pixel, byPose, byPoint, out var residual))
                continue;
            LeastSquares.Accumulate(point.Matrix, point.Vector, 0, byPoint, residual);
            if (view >= freeViewCount)
                continue;
            LeastSquares.Accumulate(matrix, vector, view * PoseSize, byPose, residual);
            for (var row = 0; row < PoseSize; row++)
            for (var column = 0; column < PointSize; column++)
                point.Couplings[i * CouplingSize + row * PointSize + column] =
                    byPose[row] * byPoint[column] + byPose[PoseSize + row] * byPoint[PointSize + column];
        }
    }

    // With the point's matrix L Lᵀ and its couplings W, the cameras' matrix loses (L⁻¹ Wᵀ)ᵀ (L⁻¹ Wᵀ).
    private bool TryEliminate(int index, double damping, double[] matrix, double[] vector)
    {
        var point = eliminated[index];
        var seen = observations[index];
        LeastSquares.Damp(point.Matrix, PointSize, damping);
        if (!LeastSquares.TryFactorise(point.Matrix, PointSize))
            return false;
        LeastSquares.SolveLower(point.Matrix, point.Vector);

        var couplings = point.Couplings;
        for (var i = 0; i < seen.Length; i++)
        for (var row = 0; row < PoseSize && seen[i].View < freeViewCount; row++)
            LeastSquares.SolveLower(point.Matrix, couplings.AsSpan(i * CouplingSize + row * PointSize, PointSize));

        for (var i = 0; i < seen.Length; i++)
        {
            for (var row = 0; row < PoseSize && seen[i].View < freeViewCount; row++)
            {
                var at = i * CouplingSize + row * PointSize;
                var (x, y, z) = (couplings[at], couplings[at + 1], couplings[at + 2]);
                var unknown = seen[i].View * PoseSize + row;
                vector[unknown] -= x * point.Vector[0] + y * point.Vector[1] + z * point.Vector[2];
                for (var j = 0; j < seen.Length; j++)
                {
                    if (seen[j].View > seen[i].View)
                        continue;
                    var first = unknown * vector.Length + seen[j].View * PoseSize;
                    for (var column = 0; column < PoseSize; column++)
                    {
                        var other = j * CouplingSize + column * PointSize;
                        matrix[first + column] -= x * couplings[other] + y * couplings[other + 1] + z * couplings[other + 2];
                    }
                }
            }
        }
        return true;
    }

    private Vector3 FindPointStep(int index, double[] viewSteps)
    {
        var point = eliminated[index];
        var step = point.Vector;
        for (var i = 0; i < observations[index].Length; i++)
        {
            var view = observations[index][i].View;
            for (var entry = 0; entry < CouplingSize && view < freeViewCount; entry++)
                step[entry % PointSize] -= point.Couplings[i * CouplingSize + entry] * viewSteps[view * PoseSize + entry / PointSize];
        }
        LeastSquares.SolveUpper(point.Matrix, step);
        return new Vector3((float)step[0], (float)step[1], (float)step[2]);
    }

    /// <param name="View">An index into the views.</param>
    public readonly record struct Observation(int View, Vector2 Pixel);

    /// <summary>One point's own equations, and for each observation the block that couples it to that camera.</summary>
    private sealed class EliminatedPoint(int observationCount)
    {
        public double[] Matrix { get; } = new double[PointSize * PointSize];

        public double[] Vector { get; } = new double[PointSize];

        public double[] Couplings { get; } = new double[observationCount * CouplingSize];

        public void Clear()
        {
            Array.Clear(Matrix);
            Array.Clear(Vector);
            Array.Clear(Couplings);
        }
    }
}
