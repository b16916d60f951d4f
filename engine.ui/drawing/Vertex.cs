using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.UI;

/// <summary>
/// One corner as the GPU reads it, 32 bytes. Mesh effects put the parameters of their program into the second texture
/// pair, so that a glow can pulse without a material of its own.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector3 position, Color32 color, Vector2 uv0, Vector2 uv1 = default)
{
    public Vector3 Position = position;
    public Color32 Color = color;
    public Vector2 Uv0 = uv0;
    public Vector2 Uv1 = uv1;
}
