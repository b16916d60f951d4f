using System.Text;
using Raylib_cs;

namespace Desktop;

/// <summary>Stretches a picture over the whole window.</summary>
internal sealed unsafe class Upscaler
{
    // One oversized triangle covers the window, and needs no vertex buffer.
    private const string Corners = """
        #version 330
        out vec2 uv;
        void main()
        {
            uv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
            gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    private const string Pixels = """
        #version 330
        in vec2 uv;
        out vec4 pixel;
        uniform sampler2D picture;
        void main() { pixel = vec4(texture(picture, uv).rgb, 1.0); }
        """;

    private readonly uint program;
    private readonly uint noVertices;

    public Upscaler()
    {
        fixed (
            byte* corners = Encoding.UTF8.GetBytes(Corners + '\0'),
                pixels = Encoding.UTF8.GetBytes(Pixels + '\0')
        )
            program = Rlgl.LoadShaderCode((sbyte*)corners, (sbyte*)pixels);
        noVertices = Rlgl.LoadVertexArray();
    }

    /// <summary>Draws the texture that is bound to the first slot.</summary>
    public void Draw()
    {
        Rlgl.EnableShader(program);
        Rlgl.EnableVertexArray(noVertices);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
    }

    public void Unload()
    {
        Rlgl.UnloadShaderProgram(program);
        Rlgl.UnloadVertexArray(noVertices);
    }
}
