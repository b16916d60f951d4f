namespace Tarvel.Vision;

/// <summary>
/// Works out how far the dots of a bent card lie from where they would be on a flat one: a quadratic function of the place on the
/// card, fitted to the dots that were found.
/// </summary>
internal sealed class BendFit
{
    private const int Terms = 6;

    /// <summary>Keeps the function flat where no dot holds it.</summary>
    private const double Damping = 0.05;

    /// <summary>With fewer dots the function is open. Tags have about 32, and a hand leaves most of them visible.</summary>
    private const int MinDots = 12;

    /// <summary>How near to its expected place a dot must be in each round, as a share of the distance between two dots.</summary>
    private static readonly float[] Reaches = [0.4f, 0.4f, 0.4f, 0.35f, 0.3f, 0.25f];

    private readonly Vector2[] places;
    private readonly float pitch;
    private readonly double[][] rows;

    /// <param name="places">Of the dots on a flat card, in any unit.</param>
    /// <param name="pitch">The distance between two neighbouring dots.</param>
    public BendFit(Vector2[] places, float pitch)
    {
        this.places = places;
        this.pitch = pitch;
        var first = places.Aggregate(Vector2.Min);
        var half = Vector2.Max((places.Aggregate(Vector2.Max) - first) / 2, Vector2.One);
        rows = Array.ConvertAll(
            places,
            place =>
            {
                var p = (place - first) / half - Vector2.One;
                return new double[] { 1, p.X, p.Y, p.X * p.X, p.X * p.Y, p.Y * p.Y };
            }
        );
    }

    /// <summary>Fills in the shift of each place. They stay zero if too few dots were found.</summary>
    public void Fit(List<Vector2> dots, Span<Vector2> shifts)
    {
        shifts.Clear();
        Span<Vector2> wanted = stackalloc Vector2[places.Length];
        Span<float> weights = stackalloc float[places.Length];
        foreach (var reach in Reaches)
        {
            var count = 0;
            for (var i = 0; i < places.Length; i++)
            {
                weights[i] = 0;
                if (DotFinder.FindNearest(dots, places[i] + shifts[i], reach * pitch) is not { } dot)
                    continue;
                wanted[i] = dot - places[i];
                var miss = Vector2.Distance(wanted[i], shifts[i]) / pitch;
                weights[i] = 1 / (1 + 50 * miss * miss);
                count++;
            }
            if (count < MinDots || !TrySolve(wanted, weights, shifts))
            {
                shifts.Clear();
                return;
            }
        }
    }

    private bool TrySolve(ReadOnlySpan<Vector2> wanted, ReadOnlySpan<float> weights, Span<Vector2> shifts)
    {
        Span<double> matrix = stackalloc double[Terms * Terms];
        Span<double> x = stackalloc double[Terms];
        Span<double> y = stackalloc double[Terms];
        matrix.Clear();
        x.Clear();
        y.Clear();
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            for (var a = 0; a < Terms; a++)
            {
                var weighted = weights[i] * row[a];
                x[a] += weighted * wanted[i].X;
                y[a] += weighted * wanted[i].Y;
                for (var b = 0; b <= a; b++)
                    matrix[a * Terms + b] += weighted * row[b];
            }
        }
        for (var a = 0; a < Terms; a++)
            matrix[a * Terms + a] += Damping;
        if (!LeastSquares.TryFactorise(matrix, Terms))
            return false;
        LeastSquares.SolveLower(matrix, x);
        LeastSquares.SolveUpper(matrix, x);
        LeastSquares.SolveLower(matrix, y);
        LeastSquares.SolveUpper(matrix, y);
        for (var i = 0; i < rows.Length; i++)
        {
            shifts[i] = Vector2.Zero;
            for (var a = 0; a < Terms; a++)
                shifts[i] += new Vector2((float)x[a], (float)y[a]) * (float)rows[i][a];
        }
        return true;
    }
}
