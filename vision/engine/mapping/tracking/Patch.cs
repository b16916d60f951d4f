namespace Tarvel.Vision;

/// <summary>
/// The pixels around a point in the key frame that first saw it. Optical flow drifts a little in every frame; finding this
/// same patch again in each frame does not.
/// </summary>
internal sealed class Patch(GrayImage pixels)
{
    public const int EdgePixels = 27;

    private const int WindowRadius = 5;
    private const int WindowEdge = 2 * WindowRadius + 1;
    private const int WindowArea = WindowEdge * WindowEdge;
    private const int MaxIterations = 8;
    private const float ConvergedPixels = 0.03f;
    private const float MaxShiftPixels = 4;
    private const float MinCorrelation = 0.85f;
    private const float MaxStretch = 1.8f;

    private static readonly Vector2 Centre = new(EdgePixels / 2f);

    public GrayImage Pixels => pixels;

    public static Patch Cut(GrayImage image, Vector2 centre)
    {
        var patch = new GrayImage(EdgePixels, EdgePixels);
        for (var i = 0; i < patch.Pixels.Length; i++)
        {
            var offset = new Vector2(i % EdgePixels - EdgePixels / 2, i / EdgePixels - EdgePixels / 2);
            patch.Pixels[i] = (byte)(image.Sample(centre + offset) + 0.5f);
        }
        return new Patch(patch);
    }

    /// <summary>
    /// Where a frame shows the patch, to a fraction of a pixel. Null if it is not near the guess, or looks too different.
    /// </summary>
    /// <param name="origin">The view that the patch was cut from.</param>
    /// <param name="normal">Of the surface at the point. It decides how the patch is distorted in another view.</param>
    public Vector2? Find(in View origin, Vector3 point, Vector3 normal, in View view, GrayImage image, Vector2 guess)
    {
        var stepX = FindStep(origin, point, normal, view, Vector2.UnitX);
        var stepY = FindStep(origin, point, normal, view, Vector2.UnitY);
        return Find(stepX, stepY, image, guess);
    }

    /// <summary>The same without known poses, for a frame whose pixels a homography roughly maps to those of the patch's frame.</summary>
    public Vector2? Find(in Homography toOrigin, GrayImage image, Vector2 guess)
    {
        var centre = toOrigin.PerspectiveTransform(guess);
        var stepX = toOrigin.PerspectiveTransform(guess + Vector2.UnitX) - centre;
        var stepY = toOrigin.PerspectiveTransform(guess + Vector2.UnitY) - centre;
        return Find(stepX, stepY, image, guess);
    }

    private Vector2? Find(Vector2 stepX, Vector2 stepY, GrayImage image, Vector2 guess)
    {
        var isMirrored = stepX.X * stepY.Y <= stepX.Y * stepY.X;
        if (isMirrored || !IsUsable(stepX) || !IsUsable(stepY))
            return null;

        // One pixel wider on each side than the window, for the gradients.
        const int Edge = WindowEdge + 2;
        Span<float> warped = stackalloc float[Edge * Edge];
        for (var y = 0; y < Edge; y++)
        for (var x = 0; x < Edge; x++)
            warped[y * Edge + x] = pixels.Sample(Centre + stepX * (x - Edge / 2) + stepY * (y - Edge / 2));

        Span<float> template = stackalloc float[WindowArea];
        Span<float> slopesX = stackalloc float[WindowArea];
        Span<float> slopesY = stackalloc float[WindowArea];
        for (var i = 0; i < WindowArea; i++)
        {
            var at = (i / WindowEdge + 1) * Edge + i % WindowEdge + 1;
            template[i] = warped[at];
            slopesX[i] = (warped[at + 1] - warped[at - 1]) / 2;
            slopesY[i] = (warped[at + Edge] - warped[at - Edge]) / 2;
        }
        SubtractMean(template);
        SubtractMean(slopesX);
        SubtractMean(slopesY);
        return Align(template, slopesX, slopesY, image, guess);
    }

    private static bool IsUsable(Vector2 step) => step.Length() is > 1 / MaxStretch and < MaxStretch;

    /// <summary>How far one pixel's step in a view moves in the patch.</summary>
    private static Vector2 FindStep(in View origin, Vector3 point, Vector3 normal, in View view, Vector2 direction)
    {
        var ray = view.RayThrough(view.Project(point) + direction * WindowRadius);
        var onSurface = view.Pose.Position + ray * (Vector3.Dot(point - view.Pose.Position, normal) / Vector3.Dot(ray, normal));
        return (origin.Project(onSurface) - origin.Project(point)) / WindowRadius;
    }

    // Lucas-Kanade with the template's gradients. Mean and contrast are matched first, since the exposure may have changed.
    private static Vector2? Align(Span<float> template, Span<float> slopesX, Span<float> slopesY, GrayImage image, Vector2 guess)
    {
        var across = Dot(slopesX, slopesY);
        if (!Matrix3x2.Invert(new Matrix3x2(Dot(slopesX, slopesX), across, across, Dot(slopesY, slopesY), 0, 0), out var inverse))
            return null;
        var energy = Dot(template, template);
        var templateSlope = new Vector2(Dot(template, slopesX), Dot(template, slopesY));

        Span<float> window = stackalloc float[WindowArea];
        var position = guess;
        for (var iteration = 0; iteration < MaxIterations; iteration++)
        {
            if (!image.Contains(position, WindowRadius + 2) || Vector2.Distance(position, guess) > MaxShiftPixels)
                return null;
            ReadWindow(image, position, window);
            SubtractMean(window);
            var gain = MathF.Sqrt(energy / Dot(window, window));
            var step = Vector2.Transform(templateSlope - new Vector2(Dot(window, slopesX), Dot(window, slopesY)) * gain, inverse);
            position += step;
            if (step.Length() < ConvergedPixels)
                return Dot(window, template) * gain / energy >= MinCorrelation ? position : null;
        }
        return null;
    }

    // All samples lie equally far between pixels, so they share their weights.
    private static void ReadWindow(GrayImage image, Vector2 centre, Span<float> window)
    {
        var first = (centre - new Vector2(WindowRadius)).ToCv();
        var right = first.X - (int)first.X;
        var down = first.Y - (int)first.Y;
        var bytes = image.Pixels;
        var width = image.Width;
        for (var y = 0; y < WindowEdge; y++)
        {
            var at = ((int)first.Y + y) * width + (int)first.X;
            for (var x = 0; x < WindowEdge; x++, at++)
            {
                var upper = bytes[at] + (bytes[at + 1] - bytes[at]) * right;
                var lower = bytes[at + width] + (bytes[at + width + 1] - bytes[at + width]) * right;
                window[y * WindowEdge + x] = upper + (lower - upper) * down;
            }
        }
    }

    private static void SubtractMean(Span<float> values)
    {
        var sum = 0f;
        foreach (var value in values)
            sum += value;
        var mean = sum / values.Length;
        foreach (ref var value in values)
            value -= mean;
    }

    private static float Dot(Span<float> first, Span<float> second)
    {
        var sum = 0f;
        for (var i = 0; i < WindowArea; i++)
            sum += first[i] * second[i];
        return sum;
    }
}
