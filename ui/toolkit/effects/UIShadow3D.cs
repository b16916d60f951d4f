using System.Numerics;

/// <summary>Draws an offset, tinted copy of a graphic behind it. On a tilted canvas the shadow can also be offset in depth.</summary>
public sealed class UIShadow3D : MeshEffect
{
    private const float kMaxEffectDistance = 600;

    private readonly List<Vertex> corners = [];

    public Color effectColor
    {
        get;
        set => Set(ref field, value);
    } = new(0, 0, 0, 0.5f);

    public Vector3 effectDistance
    {
        get;
        set => Set(ref field, Vector3.Clamp(value, new Vector3(-kMaxEffectDistance), new Vector3(kMaxEffectDistance)));
    } = Vector3.UnitZ;

    /// <summary>Where the graphic is faint, so is its shadow.</summary>
    public bool useGraphicAlpha
    {
        get;
        set => Set(ref field, value);
    } = true;

    protected override void Modify(Mesh mesh)
    {
        if (!IsLive)
            return;
        corners.Clear();
        mesh.CopyTriangles(corners);
        var count = corners.Count;
        var color = (Color32)effectColor;
        for (var i = 0; i < count; i++)
        {
            var corner = corners[i];
            corners.Add(corner);
            corner.Position += effectDistance;
            corner.Color = color with { A = useGraphicAlpha ? (byte)(color.A * corner.Color.A / 255) : color.A };
            corners[i] = corner;
        }
        mesh.SetTriangles(corners);
    }
}
