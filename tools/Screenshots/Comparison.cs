namespace Screenshots;

/// <summary>
/// Compares two screenshots with a tolerance. A slightly different shade, or an edge that moved by one pixel, is ignored; a changed
/// digit is not.
/// </summary>
public sealed class Comparison
{
    /// <summary>The largest difference in a channel, out of 255, that is ignored.</summary>
    private const int Shade = 14;

    /// <summary>The number of differing pixels that is ignored, because rounding can change a few.</summary>
    private const int StrayPixels = 4;

    private readonly PixelTexture approved;
    private readonly PixelTexture taken;
    private readonly bool[] differs;

    public Comparison(PixelTexture approved, PixelTexture taken)
    {
        this.approved = approved;
        this.taken = taken;
        differs = new bool[taken.Width * taken.Height];
        if ((approved.Width, approved.Height) != (taken.Width, taken.Height))
        {
            Array.Fill(differs, true);
            Count = differs.Length;
            Area = new Rect(0, 0, taken.Width, taken.Height);
            return;
        }

        var left = int.MaxValue;
        var bottom = int.MaxValue;
        var right = -1;
        var top = -1;
        for (var y = 0; y < taken.Height; y++)
        {
            for (var x = 0; x < taken.Width; x++)
            {
                // Compare in both directions, or a thin line could vanish unnoticed.
                if (IsNear(taken, approved, x, y) && IsNear(approved, taken, x, y))
                    continue;
                differs[y * taken.Width + x] = true;
                Count++;
                left = Math.Min(left, x);
                bottom = Math.Min(bottom, y);
                right = Math.Max(right, x);
                top = Math.Max(top, y);
            }
        }
        if (Count > 0)
            Area = Rect.FromEdges(left, bottom, right + 1, top + 1);
    }

    public bool IsSame => Count <= StrayPixels;

    /// <summary>Pixels that differ.</summary>
    public int Count { get; }

    /// <summary>The bounding box of the differing pixels, from the lower left.</summary>
    public Rect Area { get; }

    /// <summary>Returns the approved image, the new one and their differences side by side.</summary>
    public PixelTexture Show()
    {
        const int Gap = 8;
        var width = approved.Width + taken.Width * 2 + Gap * 2;
        var height = Math.Max(approved.Height, taken.Height);
        var sheet = new PixelTexture(width, height);
        sheet.Pixels.Fill(new Color32(255, 255, 255));
        Put(approved, 0);
        Put(taken, approved.Width + Gap);
        var left = approved.Width + taken.Width + Gap * 2;
        for (var y = 0; y < taken.Height; y++)
        {
            for (var x = 0; x < taken.Width; x++)
            {
                var pixel = taken.Pixels[y * taken.Width + x];
                var grey = (byte)((pixel.R * 2 + pixel.G * 5 + pixel.B) / 32);
                sheet.Pixels[y * width + left + x] = IsMarked(x, y) ? new Color32(255, 40, 60) : new Color32(grey, grey, grey);
            }
        }
        return sheet;

        void Put(PixelTexture picture, int at)
        {
            for (var y = 0; y < picture.Height; y++)
                picture.Pixels.Slice(y * picture.Width, picture.Width).CopyTo(sheet.Pixels[(y * width + at)..]);
        }
    }

    /// <summary>A pixel is marked together with its neighbours, so that it can be seen.</summary>
    private bool IsMarked(int x, int y)
    {
        for (var ny = Math.Max(0, y - 1); ny <= Math.Min(taken.Height - 1, y + 1); ny++)
        for (var nx = Math.Max(0, x - 1); nx <= Math.Min(taken.Width - 1, x + 1); nx++)
            if (differs[ny * taken.Width + nx])
                return true;
        return false;
    }

    /// <summary>Whether a pixel lies between the darkest and the lightest that the other picture has around its place.</summary>
    private static bool IsNear(PixelTexture picture, PixelTexture other, int x, int y)
    {
        var pixel = picture.Pixels[y * picture.Width + x];
        var same = other.Pixels[y * other.Width + x];
        if (Math.Abs(pixel.R - same.R) <= Shade && Math.Abs(pixel.G - same.G) <= Shade && Math.Abs(pixel.B - same.B) <= Shade)
            return true;

        Color32 least = new(255, 255, 255),
            most = new(0, 0, 0);
        for (var ny = Math.Max(0, y - 1); ny <= Math.Min(other.Height - 1, y + 1); ny++)
        {
            for (var nx = Math.Max(0, x - 1); nx <= Math.Min(other.Width - 1, x + 1); nx++)
            {
                var near = other.Pixels[ny * other.Width + nx];
                least = new Color32(Math.Min(least.R, near.R), Math.Min(least.G, near.G), Math.Min(least.B, near.B));
                most = new Color32(Math.Max(most.R, near.R), Math.Max(most.G, near.G), Math.Max(most.B, near.B));
            }
        }
        return pixel.R >= least.R - Shade
            && pixel.R <= most.R + Shade
            && pixel.G >= least.G - Shade
            && pixel.G <= most.G + Shade
            && pixel.B >= least.B - Shade
            && pixel.B <= most.B + Shade;
    }
}
