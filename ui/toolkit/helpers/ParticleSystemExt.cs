public static class ParticleSystemExt
{
    /// <summary>Sets <see cref="Particles.EmissionEnabled"/> and returns the value.</summary>
    public static bool SetEnabled(this Particles particles, bool enabled) => particles.EmissionEnabled = enabled;

    /// <summary>Sets the particles per second and returns the value.</summary>
    public static float SetRate(this Particles particles, float rate) => particles.Rate = rate;

    public static Spread Scaled(this Spread spread, float scale) => new(spread.From * scale, spread.To * scale);
}
