using System.Numerics;

// Distances along the path.
public partial class SplineBase
{
    /// <summary>Doubling this would change no table entry by more than a thousandth of a step.</summary>
    private const int StepsPerSegment = 512;

    private float[] m_PercentToTPosCache = [];
    private float[] m_TPosToPercentCache = [];
    private float m_Length;
    private bool _ignorey;

    public float GetPercentFromTPos(float TPos) => m_TPosToPercentCache.Sample(TPos);

    /// <summary>The t at a distance from the start.</summary>
    public float GetTPosForDistance(float Distance) => m_PercentToTPosCache.Sample(PercentAt(Distance));

    /// <summary>Returns the percent at a distance after another percent, or before it for a negative distance.</summary>
    public float MoveAlongSpline(float From, float Dist) => PercentAt(m_Length * From + Dist);

    /// <summary>Returns the parameter t after moving a distance along the curve. Smaller steps give a more exact result.</summary>
    public float _MoveAlongSpline(float From, float Dist, float Step)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(Step);
        if (m_IsLooping)
            Dist %= m_Length; // whole rounds lead nowhere, but take their time
        if (Dist == 0 || m_Length <= 0 || !float.IsFinite(Dist))
            return From;
        var segments = m_SplineSegments.Length;
        var index = GetSplineSegmentIndexFromTPos(From);
        var u = ClampTPos(From) * segments - index;
        var place = Interpolate(From);
        var left = MathF.Abs(Dist);
        var end = Dist > 0 ? 1 : 0;
        while (true)
        {
            // No step leads across the end of a segment: it would cut the corner.
            var to = Math.Clamp(u + MathF.CopySign(Step * segments, Dist), 0, 1);
            var way = _CalcSplineSegmentLength((index + to) / segments, ref place);
            if (way >= left)
                return (index + float.Lerp(u, to, left / way)) / segments;
            left -= way;
            u = to;
            if (u != end)
                continue;
            index += Math.Sign(Dist);
            if (!m_IsLooping && (index < 0 || index == segments))
                return end;
            index = (index + segments) % segments;
            u = 1 - end;
        }
    }

    /// <summary>Returns the distance from a position to the point at t, and replaces the position with that point.</summary>
    public float _CalcSplineSegmentLength(float To, ref Vector3 PrevPos)
    {
        var before = PrevPos;
        PrevPos = Interpolate(To);
        return _ignorey ? (PrevPos - before).MagnitudeXZ() : Vector3.Distance(PrevPos, before);
    }

    private float TPosOf(float percent) => m_PercentToTPosCache.Sample(ClampTPos(percent));

    private float PercentAt(float distance)
    {
        var inside = m_IsLooping ? distance - MathF.Floor(distance / m_Length) * m_Length : Math.Clamp(distance, 0, m_Length);
        return inside > 0 ? inside / m_Length : 0;
    }

    private void Measure()
    {
        _ignorey = DirtyIgnoreYInLengthCalcs;
        var way = new float[m_SplineSegments.Length * StepsPerSegment + 1];
        var place = Interpolate(0);
        for (var i = 1; i < way.Length; i++)
            way[i] = way[i - 1] + _CalcSplineSegmentLength(i / (way.Length - 1f), ref place);
        _ignorey = false;
        m_Length = way[^1];
        m_PercentToTPosCache = Invert(way, m_CacheSize);
        m_TPosToPercentCache = Invert(m_PercentToTPosCache, m_CacheSize);
    }

    /// <summary>Inverts a rising table over 0 to 1: returns where it reaches each equal fraction of its total.</summary>
    private static float[] Invert(float[] rising, int entries)
    {
        var inverse = new float[entries];
        var next = 0;
        for (var i = 1; i < entries - 1; i++)
        {
            var wanted = rising[^1] * i / (entries - 1);
            while (rising[next] < wanted)
                next++;
            if (next > 0)
                inverse[i] = (next - (rising[next] - wanted) / (rising[next] - rising[next - 1])) / (rising.Length - 1);
        }
        if (entries > 1)
            inverse[^1] = 1;
        return inverse;
    }
}
