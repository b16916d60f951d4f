using System.Numerics;

/// <summary>
/// One of a point's two tangents, by side: 0 is the start of its segment and 1 the end. It lets code handle both sides alike.
/// </summary>
internal sealed class SplineTangent(SplinePoint point, int side)
{
    public SplinePoint.MType Type
    {
        get => side == 0 ? point.M0Type : point.M1Type;
        set
        {
            if (side == 0)
                point.M0Type = value;
            else
                point.M1Type = value;
        }
    }

    public bool IsLinear => Type == SplinePoint.MType.Linear;

    public bool Modified
    {
        get => side == 0 ? point.M0Modified : point.M1Modified;
        set
        {
            if (side == 0)
                point.M0Modified = value;
            else
                point.M1Modified = value;
        }
    }

    public Vector3 Value
    {
        get => side == 0 ? point.m_M0 : point.m_M1;
        set
        {
            if (side == 0)
                point.m_M0 = value;
            else
                point.m_M1 = value;
        }
    }
}
