namespace Tarvel.Vision;

/// <summary>What the pose solver and the bundle adjustment share. Matrices are stored row by row.</summary>
internal static class LeastSquares
{
    /// <summary>Errors up to this count squared, larger ones only linearly.</summary>
    private const float HuberPixels = 0.5f;

    public static float HuberWeight(float errorPixels) => errorPixels <= HuberPixels ? 1 : HuberPixels / errorPixels;

    public static double HuberCost(float errorPixels) =>
        errorPixels <= HuberPixels ? errorPixels * errorPixels : HuberPixels * (2 * errorPixels - HuberPixels);

    /// <summary>Adds one pixel's two equations to the lower triangle of the normal equations.</summary>
    /// <param name="offset">The index of the first unknown that <paramref name="jacobian"/> covers.</param>
    public static void Accumulate(Span<double> matrix, Span<double> vector, int offset, ReadOnlySpan<double> jacobian, Vector2 residual)
    {
        var count = jacobian.Length / 2;
        for (var i = 0; i < count; i++)
        {
            var byX = jacobian[i];
            var byY = jacobian[count + i];
            vector[offset + i] += byX * residual.X + byY * residual.Y;
            var row = (offset + i) * vector.Length + offset;
            for (var j = 0; j <= i; j++)
                matrix[row + j] += byX * jacobian[j] + byY * jacobian[count + j];
        }
    }

    /// <summary>Enlarges the diagonal by a share, and by a little more so that an unknown without equations stays put.</summary>
    public static void Damp(Span<double> matrix, int size, double share)
    {
        for (var i = 0; i < size; i++)
            matrix[i * size + i] = matrix[i * size + i] * (1 + share) + 1;
    }

    /// <summary>Replaces the lower triangle with its Cholesky factor L. False unless the matrix is positive definite.</summary>
    public static bool TryFactorise(Span<double> matrix, int size)
    {
        for (var i = 0; i < size; i++)
        {
            for (var j = 0; j <= i; j++)
            {
                var sum = matrix[i * size + j];
                for (var k = 0; k < j; k++)
                    sum -= matrix[i * size + k] * matrix[j * size + k];
                if (i == j && !(sum > 0))
                    return false;
                matrix[i * size + j] = i == j ? Math.Sqrt(sum) : sum / matrix[j * size + j];
            }
        }
        return true;
    }

    /// <summary>Replaces b with the x of L x = b.</summary>
    public static void SolveLower(ReadOnlySpan<double> factor, Span<double> vector)
    {
        var size = vector.Length;
        for (var i = 0; i < size; i++)
        {
            for (var k = 0; k < i; k++)
                vector[i] -= factor[i * size + k] * vector[k];
            vector[i] /= factor[i * size + i];
        }
    }

    /// <summary>Replaces b with the x of Lᵀ x = b.</summary>
    public static void SolveUpper(ReadOnlySpan<double> factor, Span<double> vector)
    {
        var size = vector.Length;
        for (var i = size - 1; i >= 0; i--)
        {
            for (var k = i + 1; k < size; k++)
                vector[i] -= factor[k * size + i] * vector[k];
            vector[i] /= factor[i * size + i];
        }
    }

    /// <summary>Replaces the vector with the solution, and overwrites the matrix.</summary>
    public static bool TrySolve(Span<double> matrix, Span<double> vector)
    {
        if (!TryFactorise(matrix, vector.Length))
            return false;
        SolveLower(matrix, vector);
        SolveUpper(matrix, vector);
        return true;
    }
}
