using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Computes mipmaps in memory. A software renderer's own way waits for all its threads at every level, even of an icon.</summary>
internal static class Mipmaps
{
    private const int WeightBits = 8;
    private const uint FullWeight = 1 << WeightBits;

    /// <summary>Returns the width or height of the next level.</summary>
    public static int Half(int pixels) => Math.Max(1, pixels / 2);

    /// <summary>Writes the next level of an image, filtered bilinearly. <paramref name="into"/> may be the image's own memory.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Reduce(ReadOnlySpan<Color32> image, int width, int height, Span<Color32> into)
    {
        var source = MemoryMarshal.Cast<Color32, uint>(image);
        var target = MemoryMarshal.Cast<Color32, uint>(into);
        Span<Sample> columns = stackalloc Sample[Half(width)];
        for (var x = 0; x < columns.Length; x++)
            columns[x] = SampleAt(x, width);

        for (var y = 0; y < Half(height); y++)
        {
            var rows = SampleAt(y, height);
            var lower = source.Slice(rows.First * width, width);
            var upper = source.Slice(rows.Second * width, width);
            var row = target.Slice(y * columns.Length, columns.Length);
            for (var x = 0; x < columns.Length; x++)
            {
                var (left, right, weight) = columns[x];

                // Halves round up in one direction and down in the other, or each level would be brighter than the last.
                var below = Lerp(lower[left], lower[right], weight, rounding: FullWeight / 2);
                var above = Lerp(upper[left], upper[right], weight, rounding: FullWeight / 2);
                row[x] = Lerp(below, above, rows.Weight, rounding: FullWeight / 2 - 1);
            }
        }
    }

    private static Sample SampleAt(int index, int sourcePixels)
    {
        var centre = (index + 0.5) * sourcePixels / Half(sourcePixels) - 0.5;
        var first = (int)centre;
        return new Sample(first, Math.Min(first + 1, sourcePixels - 1), (uint)((centre - first) * FullWeight));
    }

    /// <summary>Blends two packed colours, two channels in each multiplication.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Lerp(uint from, uint to, uint weight, uint rounding)
    {
        const uint everyOther = 0x00FF00FF;
        var rest = FullWeight - weight;
        var offset = rounding << 16 | rounding;
        var redBlue = (from & everyOther) * rest + (to & everyOther) * weight + offset;
        var greenAlpha = (from >> 8 & everyOther) * rest + (to >> 8 & everyOther) * weight + offset;
        return (redBlue >> WeightBits & everyOther) | (greenAlpha & ~everyOther);
    }

    /// <summary>The two source rows or columns that a pixel lies between, and the share of the second in 256ths.</summary>
    private readonly record struct Sample(int First, int Second, uint Weight);
}
