namespace Engine;

/// <summary>A key of a <see cref="Curve"/>, with its incoming and outgoing slope. An infinite slope makes a step.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>An immutable cubic curve through its keys. It is constant before the first key and after the last.</summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(static key => key.Time)];

    public static Curve Constant(float value) => new(new CurveKey(0, value));

    public static Curve Linear(float fromTime, float fromValue, float toTime, float toValue)
    {
        var slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
        return new Curve(new CurveKey(fromTime, fromValue, slope, slope), new CurveKey(toTime, toValue, slope, slope));
    }

    /// <summary>Returns a curve that eases in and out between two values.</summary>
    public static Curve Smooth(float fromTime, float fromValue, float toTime, float toValue) =>
        new(new CurveKey(fromTime, fromValue), new CurveKey(toTime, toValue));

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (!(time > keys[0].Time))
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        var next = 1;
        while (keys[next].Time <= time)
            next++;
        var (from, to) = (keys[next - 1], keys[next]);
        if (!float.IsFinite(from.SlopeOut) || !float.IsFinite(to.SlopeIn))
            return from.Value;

        var length = to.Time - from.Time;
        var t = (time - from.Time) / length;
        var rest = 1 - t;
        return rest * rest * ((1 + 2 * t) * from.Value + t * length * from.SlopeOut)
            + t * t * ((1 + 2 * rest) * to.Value - rest * length * to.SlopeIn);
    }
}
