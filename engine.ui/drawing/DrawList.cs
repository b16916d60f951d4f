using System.Numerics;

namespace Engine.UI;

/// <summary>What an index list describes.</summary>
public enum Topology : byte
{
    Triangles,
    Lines,
    Points,
}

/// <summary>
/// Clipping by shape. <see cref="Raise"/> draws no colour: wherever its pixels are at least half opaque and the mask
/// stands at the command's level - 1, it lifts the mask to the level. <see cref="Lower"/> draws the same shape and
/// puts it back. Everything else appears only where the mask stands at its level or above.
/// </summary>
public enum MaskUse : byte
{
    Inside,
    Raise,
    Lower,
}

/// <summary>Triangles that share a material, a texture and a clip. Commands draw in order, each over those before.</summary>
public struct DrawCommand
{
    public Material Material;

    /// <summary>White when absent.</summary>
    public Texture? Texture;

    /// <summary>In pixels of the target, from its lower left corner; absent for the whole target.</summary>
    public Rect? Clip;

    public int FirstIndex;
    public int IndexCount;
    public Topology Topology;
    public MaskUse Mask;

    /// <summary>0 outside all masks.</summary>
    public byte MaskLevel;
}

/// <summary>What one camera sees: a run of commands, drawn onto the screen or into a texture.</summary>
public struct CameraPass
{
    /// <summary>From the space of the vertices to clip space, as row vectors: <c>Vector4.Transform(point, View)</c>.</summary>
    public Matrix4x4 View;

    /// <summary>The screen when absent.</summary>
    public RenderTexture? Target;

    /// <summary>What the target is filled with first; absent keeps what is there.</summary>
    public Color? Background;

    public bool ClearsDepth;
    public int FirstCommand;
    public int CommandCount;

    /// <summary>Absent for the pass of the overlay canvases.</summary>
    public Camera? Camera;
}

/// <summary>
/// The finished picture of one frame, ready for a GPU. The arrays are reused from frame to frame: a renderer reads
/// them during its call and keeps nothing.
/// </summary>
public sealed class DrawList
{
    internal GrowingArray<Vertex> VertexArray = new(4096);
    internal GrowingArray<uint> IndexArray = new(8192);
    internal GrowingArray<DrawCommand> CommandArray = new(256);
    internal GrowingArray<CameraPass> PassArray = new(8);

    public ReadOnlySpan<Vertex> Vertices => VertexArray.Items;

    public ReadOnlySpan<uint> Indices => IndexArray.Items;

    public ReadOnlySpan<DrawCommand> Commands => CommandArray.Items;

    /// <summary>In the order of drawing: those into textures first.</summary>
    public ReadOnlySpan<CameraPass> Passes => PassArray.Items;

    /// <summary>Rises when anything in the list differs from the frame before.</summary>
    public long Version { get; internal set; }

    /// <summary>Nothing differs from the last picture, and no program moves by itself: drawing again would show the same.</summary>
    public bool IsStill { get; internal set; }
}
