namespace Art;

/// <summary>A random generator for positions and sizes, which gives the same values on every run.</summary>
public sealed class SeededRandom(int seed)
{
    private uint state = Math.Max(1, (uint)seed * 2654435761);

    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state / 4294967296f;
    }
}
