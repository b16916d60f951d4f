namespace Engine.UI;

/// <summary>
/// Rewrites the corners of the graphic beside it, each time that they are built, in the order of the components. One
/// that is switched off is asked, too: whether it still acts is its own affair.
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

    /// <summary>Has the corners built, and so this effect run, before the next picture.</summary>
    protected void MarkVertices() => Graphic?.MarkVertices();

    /// <summary>For properties that shape the corners.</summary>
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
