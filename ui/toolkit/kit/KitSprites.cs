using System.Numerics;

/// <summary>The plain gradients of the kit, which are computed instead of being stored as files.</summary>
internal sealed class KitSprites
{
    /// <summary>Lacquer that is lit from the middle of its top edge.</summary>
    public Sprite PanelGround =>
        field ??= Compute(
            96,
            static at =>
            {
                var distance = ((at - new Vector2(0.5f, 1)) / new Vector2(0.9f, 0.8f)).Length();
                Color middle = Color32.Parse("#1A1230");
                return distance < 0.55f
                    ? Color.Lerp(Color32.Parse("#3A2A5C"), middle, distance / 0.55f)
                    : Color.Lerp(middle, Palette.Panel, (distance - 0.55f) / 0.45f);
            }
        );

    /// <summary>White that fades out to the left and right.</summary>
    public Sprite Rule => field ??= Compute(32, static at => Color.White * (0.6f * Math.Min(1, Math.Min(at.X, 1 - at.X) * 5)));

    /// <summary>A white disc that is solid in the middle and fades out smoothly.</summary>
    public Sprite Spot =>
        field ??= Compute(64, static at => Color.White * Ease.Smooth.At((1 - 2 * (at - new Vector2(0.5f)).Length()) / 0.7f));

    /// <summary>A white ring that fades out behind its head.</summary>
    public Sprite SpinnerRing =>
        field ??= Compute(
            128,
            static at =>
            {
                const float radius = 0.43f;
                const float halfWidth = 0.04f;
                var fromCentre = at - new Vector2(0.5f);
                var turn = MathF.Atan2(fromCentre.X, fromCentre.Y) / MathF.Tau + 0.5f;
                var ring = Coverage(MathF.Abs(fromCentre.Length() - radius));
                var head = Coverage(Vector2.Distance(fromCentre, new Vector2(0, -radius)));
                return Color.White * Math.Max(ring * (0.1f + 0.9f * turn * turn), head);

                static float Coverage(float distance) => Math.Clamp((halfWidth - distance) * 70, 0, 1);
            }
        );

    /// <param name="colorAt">Returns the premultiplied colour at a point from (0, 0) lower left to (1, 1).</param>
    private static Sprite Compute(int size, Func<Vector2, Color> colorAt)
    {
        var pixels = new Color32[size * size];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (Color32)colorAt(new Vector2(i % size + 0.5f, i / size + 0.5f) / size);
        return new Sprite(new PixelTexture(size, size, pixels));
    }
}
