namespace Engine;

/// <summary>
/// A thread-safe random generator for visuals and ids. A plain <see cref="Random"/> is corrupted by concurrent use. The rules of
/// the game use a seeded generator of their own.
/// </summary>
public sealed class RandomSource : Random
{
    /// <summary>The number of equal steps between 0 and 1 that a float can represent.</summary>
    private const int FloatSteps = 1 << 24;

    private readonly Lock gate = new();
    private readonly Random source;

#pragma warning disable RS0030 // the one general random source
    internal RandomSource(int? seed)
    {
        source = seed is { } number ? new Random(number) : new Random();
        IsSeeded = seed is not null;
    }
#pragma warning restore RS0030

    /// <summary>True in a world whose runs must be repeatable, such as a test's. The game's own world has no seed.</summary>
    public bool IsSeeded { get; }

    /// <summary>Returns a random number from <paramref name="min"/> to <paramref name="max"/>, both included.</summary>
    public float Between(float min, float max) => min + (max - min) * Next(FloatSteps + 1) / FloatSteps;

    public override int Next() => Next(int.MaxValue);

    public override int Next(int maxValue) => Next(0, maxValue);

    /// <summary>Returns a random integer from <paramref name="minValue"/> up to, but not including, <paramref name="maxValue"/>.</summary>
    public override int Next(int minValue, int maxValue)
    {
        lock (gate)
            return source.Next(minValue, maxValue);
    }

    public override long NextInt64() => NextInt64(long.MaxValue);

    public override long NextInt64(long maxValue) => NextInt64(0, maxValue);

    public override long NextInt64(long minValue, long maxValue)
    {
        lock (gate)
            return source.NextInt64(minValue, maxValue);
    }

    public override float NextSingle() => (float)Next(FloatSteps) / FloatSteps;

    public override double NextDouble()
    {
        lock (gate)
            return source.NextDouble();
    }

    public override void NextBytes(byte[] buffer) => NextBytes(buffer.AsSpan());

    public override void NextBytes(Span<byte> buffer)
    {
        lock (gate)
            source.NextBytes(buffer);
    }

    protected override double Sample() => NextDouble();
}
