using System.Numerics;

namespace Engine.UI;

/// <summary>Clips the graphics below it to its rectangle.</summary>
public sealed class RectMask : Component, IInheritedStateSource
{
    private RectMask? outer;
    private long boundsVersion = -1;
    private Bounds bounds;

    /// <summary>Widens the clip rectangle, in layout units. Negative values narrow it.</summary>
    public Edges Margin { get; set; }

    /// <summary>
    /// The width over which the content fades out inside each edge, in layout units. Only the nearest mask's fade applies.
    /// </summary>
    public Edges Fade { get; set; }

    // The graphic beside the mask fills the same rectangle, so it needs no clipping.
    void IInheritedStateSource.ApplyBelow(ref InheritedState inherited)
    {
        outer = inherited.Mask;
        inherited.Mask = this;
    }

    /// <summary>The area that this mask and all masks above it leave visible, as an axis-aligned box in world space.</summary>
    internal Bounds Visible
    {
        get
        {
            if (boundsVersion == Stage.Of(World).CacheVersion)
                return bounds;
            boundsVersion = Stage.Of(World).CacheVersion;
            bounds = Bounds.Everything;
            if (IsEnabled)
            {
                Span<Vector3> corners = stackalloc Vector3[4];
                GetCorners(corners);
                var (min, max) = (corners[0], corners[0]);
                foreach (var corner in corners)
                    (min, max) = (Vector3.Min(min, corner), Vector3.Max(max, corner));
                bounds = new Bounds(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y));
            }
            if (outer is not null)
                bounds = bounds.And(outer.Visible);
            return bounds;
        }
    }

    internal bool Contains(Vector2 pixel, Camera? camera)
    {
        if (!this.Rect.TryGetLocalPoint(pixel, camera, out var point))
            return false;
        var local = this.Rect.Local;
        return point.X >= local.XMin - Margin.Left
            && point.X < local.XMax + Margin.Right
            && point.Y >= local.YMin - Margin.Bottom
            && point.Y < local.YMax + Margin.Top;
    }

    /// <summary>Returns the visible area in pixels of the render target, or null if no mask is enabled.</summary>
    internal Rect? ClipFor(in Matrix4x4 view, Vector2 target)
    {
        var clip = outer?.ClipFor(view, target);
        if (!IsEnabled)
            return clip;
        Span<Vector3> corners = stackalloc Vector3[4];
        GetCorners(corners);
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var seen = Vector4.Transform(corner, view);
            var pixel = (new Vector2(seen.X, seen.Y) / Math.Max(seen.W, 1e-6f) + Vector2.One) / 2 * target;
            (min, max) = (Vector2.Min(min, pixel), Vector2.Max(max, pixel));
        }
        if (clip is { } outerClip)
            (min, max) = (Vector2.Max(min, outerClip.Position), Vector2.Min(max, outerClip.Position + outerClip.Size));
        return new Rect(min, Vector2.Max(max - min, Vector2.Zero));
    }

    /// <summary>Returns <see cref="Fade"/> in pixels of a target.</summary>
    internal Edges FadeFor(in Matrix4x4 view, Vector2 target)
    {
        if (Fade == default || !IsEnabled)
            return default;
        var scale = (Vector3.TransformNormal(Vector3.UnitY, this.Rect.ToWorld * view).AsVector2() * target / 2).Length();
        return new Edges(Fade.Left * scale, Fade.Top * scale, Fade.Right * scale, Fade.Bottom * scale);
    }

    private void GetCorners(Span<Vector3> corners)
    {
        var rect = this.Rect;
        var local = rect.Local;
        var left = local.XMin - Margin.Left;
        var right = local.XMax + Margin.Right;
        var bottom = local.YMin - Margin.Bottom;
        var top = local.YMax + Margin.Top;
        corners[0] = rect.PointToWorld(new Vector3(left, bottom, 0));
        corners[1] = rect.PointToWorld(new Vector3(left, top, 0));
        corners[2] = rect.PointToWorld(new Vector3(right, top, 0));
        corners[3] = rect.PointToWorld(new Vector3(right, bottom, 0));
    }
}
