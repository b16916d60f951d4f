/*
 * Gives the whole project the names Wide and WholeWide and these functions without a class name,
 * through the global usings. The operators repeat a single float eight times so that it can meet a
 * vector. Formulas do not branch per pixel: a comparison yields a mask, both results are computed,
 * and Pick chooses between them. Scalar versions of Clamp, Mix and Smooth serve single values.
 */
global using static Art.WideMaths;
global using WholeWide = System.Runtime.Intrinsics.Vector256<int>;
global using Wide = System.Runtime.Intrinsics.Vector256<float>;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Art;

/// <summary>
/// Eight neighbouring pixels are worked on at once. These operators and functions let a formula for eight
/// read like the formula for one.
/// </summary>
public static class WideMaths
{
    extension(Wide)
    {
        public static Wide operator +(Wide a, float b) => a + Vector256.Create(b);

        public static Wide operator +(float a, Wide b) => Vector256.Create(a) + b;

        public static Wide operator -(Wide a, float b) => a - Vector256.Create(b);

        public static Wide operator -(float a, Wide b) => Vector256.Create(a) - b;

        public static Wide operator /(float a, Wide b) => Vector256.Create(a) / b;

        /// <summary>Comparisons give a mask for <see cref="Pick"/>.</summary>
        public static Wide operator <(Wide a, Wide b) => Vector256.LessThan(a, b);

        public static Wide operator >(Wide a, Wide b) => Vector256.GreaterThan(a, b);

        public static Wide operator <(Wide a, float b) => Vector256.LessThan(a, Vector256.Create(b));

        public static Wide operator >(Wide a, float b) => Vector256.GreaterThan(a, Vector256.Create(b));
    }

    /// <summary>0, 1, 2 … 7: what to add to the first pixel's place to get the places of all eight.</summary>
    public static Wide Steps => Vector256.Create(0f, 1f, 2f, 3f, 4f, 5f, 6f, 7f);

    public static Wide Same(float value) => Vector256.Create(value);

    /// <summary>
    /// Selects bit by bit, so where must be a mask from a comparison, with each element all ones or
    /// all zeros.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Pick(Wide where, Wide yes, Wide no) => Vector256.ConditionalSelect(where, yes, no);

    /// <summary>
    /// Reads the sign bits, which are set in the true elements of a mask. Ordinary numbers would
    /// count as true when negative.
    /// </summary>
    public static bool Any(Wide where) => Vector256.ExtractMostSignificantBits(where) != 0;

    /// <summary>
    /// The native forms are fast, but their result for NaN depends on the processor; the same goes
    /// for Max.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Min(Wide a, Wide b) => Vector256.MinNative(a, b);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Max(Wide a, Wide b) => Vector256.MaxNative(a, b);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Clamp(Wide value) => Min(Max(value, Wide.Zero), Wide.One);

    /// <summary>
    /// Expects low to be no greater than high; otherwise high comes out everywhere.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Clamp(Wide value, float low, float high) => Min(Max(value, Same(low)), Same(high));

    /// <summary>
    /// The amount is not clamped, so values outside 0 to 1 run past a or b.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Mix(Wide a, Wide b, Wide amount) => a + (b - a) * amount;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Mix(float a, float b, Wide amount) => a + amount * (b - a);

    /// <summary>0 at <paramref name="from"/>, 1 at <paramref name="to"/>, eased at both ends. It may run downwards.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Wide Smooth(float from, float to, Wide value)
    {
        // Dividing by a negative span turns the direction round, so from may exceed to, but the
        // two must differ. Smooth(0, 4, 1) has t = 0.25 and gives 0.156.
        var t = Clamp((value - from) * (1 / (to - from)));
        return t * t * (3f - t * 2f);
    }

    public static Wide Sqrt(Wide value) => Vector256.Sqrt(value);

    public static Wide Abs(Wide value) => Vector256.Abs(value);

    public static Wide Floor(Wide value) => Vector256.Floor(value);

    /// <summary>
    /// Halves go up: 2.5 becomes 3 and -2.5 becomes -2.
    /// </summary>
    public static Wide Round(Wide value) => Vector256.Floor(value + 0.5f);

    public static Wide Hypot(Wide a, Wide b) => Vector256.Sqrt(a * a + b * b);

    public static Wide Exp(Wide value) => Vector256.Exp(value);

    public static Wide Sin(Wide value) => Vector256.Sin(value);

    public static Wide Cos(Wide value) => Vector256.Cos(value);

    /// <summary>
    /// Computed as e to the exponent times the logarithm. The floor of 1e-20 keeps zero and
    /// negative values away from the logarithm, so for ordinary positive exponents they come out
    /// near 0 instead of NaN.
    /// </summary>
    public static Wide Power(Wide value, float exponent) => Vector256.Exp(Vector256.Log(Max(value, Same(1e-20f))) * exponent);

    /// <summary>
    /// Cuts towards zero, so positions that may be negative need Floor first: -0.3 would land in
    /// cell 0 instead of -1.
    /// </summary>
    public static WholeWide Whole(Wide value) => Vector256.ConvertToInt32Native(value);

    public static Wide Real(WholeWide value) => Vector256.ConvertToSingle(value);

    public static float Clamp(float value) => Math.Clamp(value, 0, 1);

    public static float Mix(float a, float b, float amount) => a + (b - a) * amount;

    /// <summary>
    /// The same curve as the wide version, for one value; here too from and to must differ.
    /// </summary>
    public static float Smooth(float from, float to, float value)
    {
        var t = Clamp((value - from) / (to - from));
        return t * t * (3 - 2 * t);
    }
}
