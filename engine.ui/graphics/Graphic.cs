using System.Numerics;

namespace Engine.UI;

/// <summary>Draws something into the rectangle of its object and can be hit by the pointer.</summary>
public abstract class Graphic : Drawable
{
    private bool isStale = true;
    private Vector2 builtSize;

    /// <summary>The colour of the corners, which effects may change after it.</summary>
    public Color Color
    {
        get;
        set => Set(ref field, value);
    } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color with { A = value };
    }

    /// <summary>Stands in the pointer's way. Switch it off for decoration over a button.</summary>
    public bool ReceivesPointer { get; set; } = true;

    /// <summary>The size of the rectangle on the screen, in pixels.</summary>
    public Vector2 SizeInPixels => this.Rect.Size * PixelsPerUnit(Placement.ToWorld);

    /// <summary>Live, not faded out by a group, and at least partly inside its masks and its canvas.</summary>
    public bool IsInSight
    {
        get
        {
            if (!IsLive || Around.Root is not { } canvas || Around.Group is { TotalAlpha: <= 0 })
                return false;
            var from = canvas.LowerLeft.AsVector2();
            var visible = new Bounds(from, 2 * canvas.Rect.Center.AsVector2() - from);
            return IsWithin(Around.Mask is { } mask ? visible.And(mask.Visible) : visible);
        }
    }

    /// <summary>The corners are built anew, with all effects, before the next picture.</summary>
    public void MarkVertices() => isStale = true;

    /// <summary>The graphic wants another size: groups around it arrange themselves again.</summary>
    public void MarkLayout()
    {
        if (HasObject && Object.World is { } world)
            Stage.Of(world).Layout.Mark(Object);
    }

    /// <summary>Adds the corners, with the rectangle's pivot at the origin.</summary>
    protected abstract void Build(Mesh mesh);

    /// <summary>Whether a point of the rectangle belongs to the shape. In the graphic's own space.</summary>
    protected internal virtual bool Covers(Vector2 point) => true;

    /// <summary>For properties that shape the corners.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkVertices();
    }

    /// <summary>Tells a graphic that looks different at another size in pixels.</summary>
    private protected virtual bool IsBuiltFor(in Matrix4x4 place) => true;

    private protected float PixelsPerUnit(in Matrix4x4 place) =>
        new Vector3(place.M21, place.M22, place.M23).Length() * (Around.Root?.PixelsPerWorldUnit ?? 1);

    private protected sealed override bool Refresh()
    {
        var size = this.Rect.Size;
        if (!isStale && size == builtSize && IsBuiltFor(Placement.ToWorld))
            return false;
        isStale = false;
        builtSize = size;
        Mesh.Clear();
        try
        {
            Build(Mesh);
            var components = Object.Components;
            for (var i = 0; i < components.Count; i++)
                (components[i] as MeshEffect)?.Modify(Mesh);
        }
        catch (Exception fault)
        {
            World.Log.Exception(fault, this);
        }
        return true;
    }

    /// <summary>Whether the pointer meets it there: on its shape, inside all masks, and with no group against it.</summary>
    internal bool IsHit(Vector2 pixel, Camera? camera)
    {
        if (!ReceivesPointer || !IsLive || Around.Canvas is { IsShown: false })
            return false;
        if (camera is null && !IsWithin(new Bounds(pixel, pixel)))
            return false; // the quick answer for nearly all
        var rect = this.Rect;
        if (!rect.TryGetPoint(pixel, camera, out var point) || !rect.Local.Contains(point) || !Covers(point))
            return false;

        if (!CanvasGroup.AllAgree(Object, static group => group.BlocksPointer))
            return false;
        // A canvas with an order of its own leaves the masks around it behind.
        for (SceneObject? above = Object; above is not null; above = ReferenceEquals(above, Around.Ordering?.Object) ? null : above.Parent)
            if (!FiltersLet(above, pixel, camera))
                return false;
        return true;
    }

    private bool FiltersLet(SceneObject above, Vector2 pixel, Camera? camera)
    {
        var components = above.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].IsEnabled)
                continue;
            switch (components[i])
            {
                case RectMask mask when !mask.Contains(pixel, camera):
                case IHitFilter filter when !filter.Lets(pixel, camera):
                    return false;
                case ShapeMask when above.Get<Graphic>() is { } shape && !ReferenceEquals(shape, this):
                    if (!above.Rect.TryGetPoint(pixel, camera, out var point) || !above.Rect.Local.Contains(point) || !shape.Covers(point))
                        return false;
                    break;
            }
        }
        return true;
    }

    private protected override bool IsWithin(in Bounds visible)
    {
        var local = this.Rect.Local;
        var place = Placement.ToWorld;
        var center = Vector2.Transform(local.Center, place);
        var reach =
            new Vector2(
                MathF.Abs(place.M11) * local.Width + MathF.Abs(place.M21) * local.Height,
                MathF.Abs(place.M12) * local.Width + MathF.Abs(place.M22) * local.Height
            ) / 2;
        return visible.Meets(center - reach, center + reach);
    }
}
