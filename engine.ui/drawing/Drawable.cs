using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine.UI;

/// <summary>
/// The base of everything that is drawn. Drawables are sorted by layer, then order, then position in the hierarchy. On a canvas a
/// drawable is rendered with the canvas, elsewhere by every camera that sees its layer.
/// </summary>
public abstract class Drawable : Component
{
    private Vertex[] vertices = new Vertex[4];
    private Matrix4x4 builtTransform;
    private Matrix4x4 lastTransform;
    private Vector4 builtTint;
    private bool isSnapped;
    private Material? ownMaterial;
    private (int, int) drawnSize;

    internal readonly Mesh Mesh = new();
    internal InheritedState Inherited;

    /// <summary>Incremented whenever the world-space vertices change.</summary>
    internal int Version { get; private set; }

    internal Vector3 BoundsMin;
    internal Vector3 BoundsMax;

    /// <summary>A colour that multiplies all vertex colours when drawing. Changing it does not rebuild the mesh.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>The nearest canvas above this drawable, or null if there is none.</summary>
    public Canvas? Canvas =>
        Inherited.Canvas != null ? Inherited.Canvas
        : HasObject ? Object.GetInParents<Canvas>(includeInactive: true)
        : null;

    /// <summary>The material to draw with. Null uses the default material.</summary>
    public Material? Material { get; set; }

    protected internal virtual Texture? Texture => null;

    /// <summary>A copy of <see cref="Material"/> that only this drawable uses. It is created and assigned on first access.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (ownMaterial is null || !ReferenceEquals(ownMaterial, Material))
                Material = ownMaterial = (Material ?? Material.Default).Copy();
            return ownMaterial;
        }
    }

    /// <summary>The sorting layer and order that override those of the canvas. Null members inherit.</summary>
    private protected virtual (string? Layer, int? Order) OwnOrder => default;

    internal (string Layer, int Order) DrawingOrder =>
        (OwnOrder.Layer ?? Inherited.Ordering?.SortingLayer ?? SortingLayers.Default, OwnOrder.Order ?? Inherited.Ordering?.Order ?? 0);

    /// <summary>The matrix from mesh space to world space.</summary>
    private protected virtual Matrix4x4 MeshToWorld => Placement.ToWorld;

    /// <summary>Rebuilds <see cref="Mesh"/> if needed, and returns whether it changed.</summary>
    private protected abstract bool Refresh();

    /// <summary>Returns whether any part could lie in the visible area. Called before the mesh is built.</summary>
    private protected virtual bool IsWithin(in Bounds visible) => true;

    /// <summary>Whether the drawable is sharp only with its origin on a whole pixel, as text is.</summary>
    private protected virtual bool WantsWholePixels => false;

    internal ReadOnlySpan<Vertex> WorldVertices => vertices.AsSpan(0, Mesh.Vertices.Length);

    /// <summary>Updates the mesh and the world-space vertices. Returns false if there is nothing to draw.</summary>
    internal bool Prepare(float alpha)
    {
        var tint = new Vector4(Tint.R, Tint.G, Tint.B, Tint.A * alpha);
        if (tint.W <= 0)
            return false;
        if (Inherited.Mask is { } mask && !IsWithin(mask.Visible))
            return false;

        var changed = Refresh();
        var transform = MeshToWorld;
        // Snapping to pixels makes motion jerky, so only what is at rest is snapped.
        var isAtRest = transform == lastTransform || Inherited.Root is { IsDrawnOnce: true };
        var isUpright = transform is { M12: 0, M21: 0 };
        var snapsToPixels = WantsWholePixels && isAtRest && isUpright;
        lastTransform = transform;
        if (changed || transform != builtTransform || tint != builtTint || snapsToPixels != isSnapped)
            TransformVertices(transform, tint, snapsToPixels);
        return Mesh.Indices.Length > 0;
    }

    private void TransformVertices(Matrix4x4 transform, Vector4 tint, bool snapsToPixels)
    {
        builtTransform = transform;
        builtTint = tint;
        isSnapped = snapsToPixels;
        if (snapsToPixels)
            transform.Translation = SnapToPixel(transform.Translation);
        var source = Mesh.Vertices;
        // Some setters rebuild the mesh even if nothing changed. Comparing vertices avoids redrawing an identical frame.
        var differs = (source.Length, Mesh.Indices.Length) != drawnSize;
        drawnSize = (source.Length, Mesh.Indices.Length);
        if (vertices.Length < source.Length)
            vertices = new Vertex[Math.Max(source.Length, vertices.Length * 2)];
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        var isTinted = tint != Vector4.One;
        for (var i = 0; i < source.Length; i++)
        {
            var vertex = source[i];
            vertex.Position = Vector3.Transform(vertex.Position, transform);
            min = Vector3.Min(min, vertex.Position);
            max = Vector3.Max(max, vertex.Position);
            if (isTinted)
                vertex.Color = Multiply(vertex.Color, tint);
            differs |= Unsafe.As<Vertex, Vector256<byte>>(ref vertex) != Unsafe.As<Vertex, Vector256<byte>>(ref vertices[i]);
            vertices[i] = vertex;
        }
        BoundsMin = min;
        BoundsMax = max;
        if (differs)
            Version++;
    }

    private Vector3 SnapToPixel(Vector3 position)
    {
        if (Inherited.Root is not { } canvas)
            return position;
        var scale = canvas.PixelsPerWorldUnit;
        var origin = canvas.Mode == CanvasMode.Overlay ? Vector3.Zero : canvas.LowerLeft;
        var pixel = (position - origin) * scale;
        return new Vector3(MathF.Round(pixel.X), MathF.Round(pixel.Y), pixel.Z) / scale + origin;
    }

    private static Color32 Multiply(Color32 color, Vector4 tint)
    {
        var product =
            Vector4.Clamp(new Vector4(color.R, color.G, color.B, color.A) * tint, Vector4.Zero, new Vector4(255)) + new Vector4(0.5f);
        return new Color32((byte)product.X, (byte)product.Y, (byte)product.Z, (byte)product.W);
    }
}
