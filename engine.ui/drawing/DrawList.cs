using System.Numerics;

namespace Engine.UI;

/// <summary>The kind of primitive that an index list describes.</summary>
public enum Topology : byte
{
    Triangles,
    Lines,
    Points,
}

/// <summary>
/// How a draw command uses the stencil mask. <see cref="Raise"/> draws no colour: it raises the mask to the command's level
/// wherever its pixels are at least half opaque and the mask is one level lower. <see cref="Lower"/> undoes that.
/// <see cref="Inside"/> draws only where the mask is at the command's level or above.
/// </summary>
public enum MaskUse : byte
{
    Inside,
    Raise,
    Lower,
}

/// <summary>One draw call: primitives that share a material, a texture and a clip rectangle. Commands are drawn in order.</summary>
public struct DrawCommand
{
    public Material Material;

    /// <summary>The texture to sample. Null samples white.</summary>
    public Texture? Texture;

    /// <summary>The scissor rectangle in target pixels, from the bottom left. Null for the whole target.</summary>
    public Rect? Clip;

    /// <summary>The width in pixels over which the primitives fade out inside each edge of <see cref="Clip"/>.</summary>
    public Edges ClipFade;

    public int FirstIndex;
    public int IndexCount;
    public Topology Topology;
    public MaskUse Mask;

    /// <summary>The number of shape masks around the command's primitives.</summary>
    public byte MaskLevel;
}

/// <summary>The draw commands of one camera, and the target that they are drawn to.</summary>
public struct CameraPass
{
    /// <summary>The view-projection matrix, for row vectors: <c>Vector4.Transform(point, View)</c>.</summary>
    public Matrix4x4 View;

    /// <summary>The texture to render into. Null renders to the screen.</summary>
    public RenderTexture? Target;

    /// <summary>The colour that the target is cleared to. Null keeps its content.</summary>
    public Color? Background;

    public bool ClearsDepth;
    public int FirstCommand;
    public int CommandCount;

    /// <summary>The camera of this pass. Null for the pass of the overlay canvases.</summary>
    public Camera? Camera;
}

/// <summary>The vertices and draw commands of one frame. The arrays are reused, so a renderer must not keep them after its call.</summary>
public sealed class DrawList
{
    internal GrowingArray<Vertex> VertexArray = new(4096);
    internal GrowingArray<uint> IndexArray = new(8192);
    internal GrowingArray<DrawCommand> CommandArray = new(256);
    internal GrowingArray<CameraPass> PassArray = new(8);

    public ReadOnlySpan<Vertex> Vertices => VertexArray.Items;

    public ReadOnlySpan<uint> Indices => IndexArray.Items;

    public ReadOnlySpan<DrawCommand> Commands => CommandArray.Items;

    /// <summary>The camera passes in rendering order. Those that render into textures come first.</summary>
    public ReadOnlySpan<CameraPass> Passes => PassArray.Items;

    /// <summary>Incremented whenever the list differs from that of the previous frame.</summary>
    public long Version { get; internal set; }

    /// <summary>Whether drawing this frame would give the same image as the last: nothing changed and no shader is animated.</summary>
    public bool IsStill { get; internal set; }
}
