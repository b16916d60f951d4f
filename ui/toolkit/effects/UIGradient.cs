/// <summary>Multiplies the colours of a graphic by a gradient.</summary>
public sealed class UIGradient : MeshEffect
{
    public enum GradientDir
    {
        Vertical,
        Horizontal,
    }

    public GradientDir gradientDir;
    public Gradient m_ColourGradient = new();

    /// <summary>
    /// Whether the gradient spans the whole rectangle, from its left or lower edge. Otherwise each image or letter gets the
    /// gradient's two end colours, starting at the top of an image and the bottom of a letter.
    /// </summary>
    public bool normalised;

    /// <summary>Rebuilds the mesh. Call it after changing a field.</summary>
    public void ForceUpdate() => MarkVertices();

    protected override void Modify(Mesh mesh)
    {
        if (!IsLive)
            return;
        var vertices = mesh.Vertices;
        var rect = this.Rect.Local;
        var start = m_ColourGradient.At(0);
        var end = m_ColourGradient.At(1);
        for (var i = 0; i < vertices.Length; i++)
        {
            ref var vertex = ref vertices[i];
            var tint = !normalised
                ? (IsAtEnd(i % 4) ? end : start)
                : m_ColourGradient.At(
                    gradientDir == GradientDir.Vertical
                        ? (vertex.Position.Y - rect.YMin) / rect.Height
                        : (vertex.Position.X - rect.XMin) / rect.Width
                );
            vertex.Color = (Color32)(vertex.Color * tint);
        }
    }

    /// <summary>The vertices of an image start at its lower left, and those of a letter at its upper left.</summary>
    private bool IsAtEnd(int vertex) =>
        (gradientDir, Graphic is Label) switch
        {
            (GradientDir.Vertical, false) => vertex is 0 or 3,
            (GradientDir.Vertical, true) => vertex is 0 or 1,
            (_, false) => vertex is 2 or 3,
            (_, true) => vertex is 1 or 2,
        };
}
