namespace Engine.UI;

/// <summary>
/// Modifies the mesh of the graphic on the same object after each rebuild, in component order. <see cref="Modify"/> is also called
/// while the effect is disabled.
/// </summary>
public abstract class MeshEffect : Component
{
    private Graphic? graphic;

    /// <summary>The graphic on the same object.</summary>
    public Graphic? Graphic =>
        graphic != null ? graphic
        : HasObject ? graphic = Object.Get<Graphic>()
        : null;

    protected internal abstract void Modify(Mesh mesh);

    /// <summary>Requests a rebuild of the graphic's mesh, which runs this effect again.</summary>
    protected void MarkVertices() => Graphic?.MarkVertices();

    /// <summary>Sets a field and requests a rebuild of the mesh if the value changed.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkVertices();
    }

    protected override void OnEnabled() => MarkVertices();

    protected override void OnDisabled() => MarkVertices();

    protected override void OnDestroyed() => MarkVertices();
}
