using System.Numerics;

/// <summary>
/// Moves the edges of a graphic in 3D, as if it were tilted, while its pivot stays in place on the screen. It needs a canvas that
/// is rendered through a camera.
/// </summary>
public sealed class UIPerspectiveWarp : MeshEffect
{
    /// <summary>How far each edge moves; between two opposite ones the movement blends.</summary>
    public Vector3 LeftDelta
    {
        get;
        set => Set(ref field, value);
    }

    public Vector3 RightDelta
    {
        get;
        set => Set(ref field, value);
    }

    public Vector3 TopDelta
    {
        get;
        set => Set(ref field, value);
    }

    public Vector3 BottomDelta
    {
        get;
        set => Set(ref field, value);
    }

    protected override void Modify(Mesh mesh)
    {
        if (!IsLive || Graphic?.Canvas?.Root is not { Mode: CanvasMode.Camera, Camera: { } camera })
            return;
        var local = this.Rect.Local;
        var back = WayBack(camera.Placement, camera.IsOrthographic);
        foreach (ref var vertex in mesh.Vertices)
            vertex.Position +=
                DeltaAt((vertex.Position.X - local.XMin) / local.Width, (vertex.Position.Y - local.YMin) / local.Height) + back;
    }

    private Vector3 DeltaAt(float x, float y) => Vector3.Lerp(LeftDelta, RightDelta, x) + Vector3.Lerp(BottomDelta, TopDelta, y);

    /// <summary>Returns the offset that moves the pivot back onto its former line of sight, at its new depth.</summary>
    private Vector3 WayBack(Placement camera, bool isOrthographic)
    {
        var own = this.Rect;
        var before = camera.PointToLocal(own.Position);
        var after = camera.PointToLocal(own.PointToWorld(DeltaAt(own.Pivot.X, own.Pivot.Y)));
        var seen = isOrthographic ? before with { Z = after.Z } : before * (after.Z / before.Z);
        return Vector3.TransformNormal(Vector3.TransformNormal(seen - after, camera.ToWorld), own.ToLocal);
    }
}
