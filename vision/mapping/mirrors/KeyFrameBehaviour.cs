namespace Tarvel;

/// <summary>Marks the object of a key frame, and holds its latest record.</summary>
public sealed class KeyFrameBehaviour : Component
{
    public KeyFrame data { get; set; }
}
