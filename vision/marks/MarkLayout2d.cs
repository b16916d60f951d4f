namespace Tarvel;

/// <summary>The places of a mark's dots.</summary>
public sealed class MarkLayout2d(Target2dSet? set, string name, Vector2[] points, float[] angles)
{
    public Target2dSet? Target2dSet => set;

    public string Name => name;

    /// <summary><see cref="MarkLayoutId.NoMarkLayout"/> until the engine has it.</summary>
    public MarkLayoutId Id { get; private set; } = MarkLayoutId.NoMarkLayout;

    /// <summary>The centre of the dot of bit i, in layout units.</summary>
    public Vector2[]? UnscaledMarkPoints { get; private set; } = points;

    /// <summary>For each dot, the direction in radians in which bare paper lies on both sides of it.</summary>
    public float[]? MarkAngles { get; private set; } = angles;

    public void ProvideToMarkReader2d(MarkReader2d markReader2d)
    {
        if (Id != MarkLayoutId.NoMarkLayout)
            throw new VexilVException("Cannot provide MarkLayout2d to MarkReader2d - target already has Id assigned to it");
        Id = markReader2d.ProvideMarkLayout(UnscaledMarkPoints, MarkAngles);
    }

    public void ClearId() => Id = MarkLayoutId.NoMarkLayout;

    public void ClearBinaryData()
    {
        UnscaledMarkPoints = null;
        MarkAngles = null;
    }
}
