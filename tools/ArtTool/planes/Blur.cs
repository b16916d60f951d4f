namespace Art;

public static class Blur
{
    /// <summary>Approximates a Gaussian blur with three box filters, which cost the same at any radius.</summary>
    public static Plane Blurred(this Plane source, float sigma)
    {
        if (sigma < 0.3f)
            return source.Copy();
        var ideal = MathF.Sqrt(4 * sigma * sigma + 1);
        var width = (int)ideal;
        if (width % 2 == 0)
            width--;
        var narrow = (int)MathF.Floor((12 * sigma * sigma - 3 * width * width - 12 * width - 9) / (-4 * width - 4) + 0.5f);
        Span<int> radii = stackalloc int[3];
        for (var pass = 0; pass < 3; pass++)
            radii[pass] = ((pass < narrow ? width : width + 2) - 1) / 2;

        // The vertical pass handles eight columns at once, so the horizontal pass runs on the transposed plane.
        var turned = Turned(Down(source, radii));
        return Turned(Down(turned, radii), source);
    }

    private static Plane Down(Plane source, ReadOnlySpan<int> radii)
    {
        var result = source.Like();
        var spare = source.Like();
        var height = source.Height;
        const int together = 4;
        Span<Wide> sums = stackalloc Wide[together];
        for (var from = 0; from < source.Width; from += together * 8)
        {
            var groups = (Math.Min(together * 8, source.Width - from) + 7) / 8;
            var read = source;
            for (var pass = 0; pass < 3; pass++)
            {
                var write = pass == 1 ? spare : result;
                var radius = radii[pass];
                var share = 1f / (2 * radius + 1);
                for (var g = 0; g < groups; g++)
                {
                    var x = from + g * 8;
                    sums[g] = read.Read(read.At(x, 0)) * radius;
                    for (var i = 0; i < radius; i++)
                        sums[g] += read.Read(read.At(x, Math.Min(i, height - 1)));
                }
                for (var y = 0; y < height; y++)
                {
                    int enters = read.At(from, Math.Min(y + radius, height - 1));
                    int leaves = read.At(from, Math.Max(y - radius, 0));
                    int at = read.At(from, y);
                    for (var g = 0; g < groups; g++)
                    {
                        var sum = sums[g] + read.Read(enters + g * 8);
                        write.Write(at + g * 8, sum * share);
                        sums[g] = sum - read.Read(leaves + g * 8);
                    }
                }
                read = write;
            }
        }
        return result;
    }

    private static Plane Turned(Plane source, Plane? shape = null)
    {
        var result = shape?.Like() ?? new Plane(source.Height, source.Width, source.Unit);
        // In small blocks, so that both sides stay in the cache.
        const int block = 16;
        for (var top = 0; top < source.Height; top += block)
        for (var left = 0; left < source.Width; left += block)
        for (int x = left, right = Math.Min(source.Width, left + block); x < right; x++)
        {
            int to = result.At(top, x);
            int from = source.At(x, top);
            for (int y = top, bottom = Math.Min(source.Height, top + block); y < bottom; y++, from += source.Stride)
                result[to++] = source[from];
        }
        return result;
    }
}
