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
    /// Runs once over the whole rectangle, from its left or lower edge. Otherwise each picture or letter has the gradient to
    /// itself, by its two ends alone; it begins at the top of a picture and at the foot of a letter.
    /// </summary>
    public bool normalised;

    /// <summary>Rebuilds the mesh. Call it after changing a field.</summary>
    public void ForceUpdate() => MarkVertices();

    protected override void Modify(Mesh mesh)
    {
        if (!IsLive)
            return;
        var corners = mesh.Vertices;
        var rect = this.Rect.Local;
        var start = m_ColourGradient.At(0);
        var end = m_ColourGradient.At(1);
        for (var i = 0; i < corners.Length; i++)
        {
            ref var corner = ref corners[i];
            var tint = !normalised
                ? (IsAtEnd(i % 4) ? end : start)
                : m_ColourGradient.At(
                    gradientDir == GradientDir.Vertical
                        ? (corner.Position.Y - rect.YMin) / rect.Height
                        : (corner.Position.X - rect.XMin) / rect.Width
                );
            corner.Color = (Color32)(corner.Color * tint);
        }
    }

    /// <summary>Pictures go round from their lower left corner, letters from their upper left one.</summary>
    private bool IsAtEnd(int corner) =>
        (gradientDir, Graphic is Label) switch
        {
            (GradientDir.Vertical, false) => corner is 0 or 3,
            (GradientDir.Vertical, true) => corner is 0 or 1,
            (_, false) => corner is 2 or 3,
            (_, true) => corner is 1 or 2,
        };
}
