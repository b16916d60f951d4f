namespace Art;

/// <summary>Beams and a ring of pink, gold and aqua light: the mark of a Mythic card.</summary>
public sealed record Glory : Layer
{
    private const float RingRadius = 104;

    private static readonly Ramp Opal = "#40C8FF #B070FF #FF70C8 #FFC860 #70FFD0 #40C8FF";

    public float X { get; init; } = Scene.CardWidth / 2;

    public float Y { get; init; } = 140;

    /// <summary>The radius around the centre that stays free of beams.</summary>
    public float Hole { get; init; } = -8;

    public override void Draw(Picture picture) =>
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var distance = Hypot(u - X, v - Y) + 1e-3f;
                Wide cos = (u - X) / distance,
                    sin = (v - Y) / distance;
                var beams =
                    Smooth(0.45f, 0.85f, Noise.Value(cos * 8f + 20f, sin * 8f + 20f, picture.Seed))
                    * Smooth(190, 50, distance)
                    * Smooth(Hole, Hole + 8, distance);
                var offRing = Abs(distance - RingRadius);
                var ring = Exp(offRing * offRing * -0.7f) * 1.2f + Exp(offRing * -0.16f) * 0.22f;
                picture.Shine(at, Opal.At(cos * 0.35f + sin * 0.25f + 0.5f) * (beams * 0.42f + ring));
            }
        );
}
