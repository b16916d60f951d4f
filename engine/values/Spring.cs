namespace Engine;

public static class Spring
{
    /// <summary>
    /// Moves a value towards <paramref name="to"/> as a critically damped spring that takes about <paramref name="time"/> seconds.
    /// Keep <paramref name="speed"/> between calls.
    /// </summary>
    public static float Towards(float from, float to, ref float speed, float time, float step)
    {
        var omega = 2 / Math.Max(time, 0.0001f);
        var x = omega * step;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = from - to;
        var push = (speed + omega * change) * step;
        speed = (speed - omega * push) * decay;
        var reached = to + (change + push) * decay;
        if ((to - from > 0) != (reached > to))
            return reached;
        speed = 0;
        return to;
    }
}
