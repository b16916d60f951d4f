namespace Tarvel;

/// <summary>Marks the object of a surface, and holds its latest record.</summary>
public sealed class SurfaceBehaviour : Component
{
    public Surface data { get; set; }
}
