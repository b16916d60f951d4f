namespace Engine;

public static class Spring
{
    /// <summary>Pulls a value towards its goal without swinging beyond it, in about the given time. The speed is carried along.</summary>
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
