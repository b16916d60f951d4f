/// <summary>Bends a text, or any graphic, along a curve over its width.</summary>
public sealed class UICurveText : MeshEffect
{
    /// <summary>From 0 at the left edge to 1 at the right.</summary>
    public Curve m_TextCurve
    {
        get;
        set => Set(ref field, value);
    } = Curve.Constant(0);

    /// <summary>The height that a curve value of 1 stands for.</summary>
    public float m_curveScale
    {
        get;
        set => Set(ref field, value);
    } = 32;

    protected override void Modify(Mesh mesh)
    {
        if (!IsLive)
            return;
        var rect = this.Rect.Local;
        foreach (ref var vertex in mesh.Vertices)
            vertex.Position.Y += m_TextCurve.At((vertex.Position.X - rect.XMin) / rect.Width) * m_curveScale;
    }
}
