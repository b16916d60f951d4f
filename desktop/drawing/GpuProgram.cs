using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Raylib_cs;

namespace Desktop;

/// <summary>A compiled shader program and the locations of its uniforms.</summary>
internal sealed unsafe partial class GpuProgram
{
    public const int PictureSlot = 0;
    public const int BehindSlot = 1;
    public const int FirstMaterialSlot = 2;

    private const string Corners = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec4 color;
        layout(location = 2) in vec2 first;
        layout(location = 3) in vec2 second;
        out vec2 uv0;
        flat out vec2 uv1; // flat: interpolation would change the last bits of packed values
        out vec2 corner;
        out vec4 tint;
        uniform mat4 view;
        void main()
        {
            vec2 code = CODED ? clamp(floor(first), 1.0, 2.0) : vec2(0.0);
            uv0 = first - code;
            corner = code - 1.0;
            uv1 = second;
            tint = color;
            gl_Position = view * vec4(position, 1.0);
            gl_PointSize = 3.0;
        }
        """;

    /// <summary>The stencil is binary, so a mask discards pixels below half opacity.</summary>
    private const string CutMain = "\nvoid main() { pixel = shade(); if (pixel.a < 0.5) discard; }\n";

    /// <summary>A separate variant, so that everything outside a scrolled list skips the arithmetic.</summary>
    private const string FadeMain = """

        uniform vec4 fadeEdges; // left, bottom, right, top, in pixels
        uniform vec4 fadeRates; // one over the width of each fade
        void main()
        {
            vec4 inside = clamp(vec4(gl_FragCoord.xy - fadeEdges.xy, fadeEdges.zw - gl_FragCoord.xy) * fadeRates, 0.0, 1.0);
            pixel = shade() * (inside.x * inside.y * inside.z * inside.w);
        }

        """;

    private readonly uint id;
    private readonly int fadeEdges;
    private readonly int fadeRates;
    private readonly int view;
    private readonly int targetSize;
    private readonly int seconds;
    private readonly Dictionary<string, (int Location, int Size, int Slot)> uniforms = [];
    private Material? setMaterial;
    private int setVersion;

    private GpuProgram(uint id, string source)
    {
        this.id = id;
        view = FindLocation("view");
        targetSize = FindLocation("targetSize");
        seconds = FindLocation("seconds");
        fadeEdges = FindLocation("fadeEdges");
        fadeRates = FindLocation("fadeRates");
        Rlgl.EnableShader(id);
        SetSlot(FindLocation("picture"), PictureSlot);
        SetSlot(FindLocation("behind"), BehindSlot);
        var slot = FirstMaterialSlot;
        foreach (Match found in UniformDeclaration().Matches(source))
        foreach (Capture declared in found.Groups["name"].Captures)
        {
            var type = found.Groups["type"].Value;
            var name = declared.Value;
            if (type == "sampler2D")
            {
                SetSlot(FindLocation(name), slot);
                uniforms[name] = (FindLocation(name), 0, slot++);
            }
            else
            {
                uniforms[name] = (FindLocation(name), type == "float" ? 1 : int.Parse(type.AsSpan(3), CultureInfo.InvariantCulture), -1);
            }
        }
    }

    /// <summary>Null when the source does not compile; the driver's reason is in the log.</summary>
    public static GpuProgram? Compile(Shader shader, ProgramVariant variant)
    {
        var source = variant switch
        {
            ProgramVariant.Mask => Shader.Prelude + shader.Source + CutMain,
            ProgramVariant.Faded => Shader.Prelude + shader.Source + FadeMain,
            _ => shader.FullSource,
        };
        uint id;
        var isCoded = shader.ReadsCorners ? "true" : "false";
        fixed (
            byte* corners = Encoding.UTF8.GetBytes($"#version 330\n#define CODED {isCoded}\n{Corners}\0"),
                pixels = Encoding.UTF8.GetBytes(source + '\0')
        )
            id = Rlgl.LoadShaderCode((sbyte*)corners, (sbyte*)pixels);
        return id == 0 || id == Rlgl.GetShaderIdDefault() ? null : new GpuProgram(id, shader.Source);
    }

    public void Use(in Matrix4x4 passView, Vector2 size, float time)
    {
        Rlgl.EnableShader(id);
        // Raylib hands its fields over row by row in the order of their names, which turns the matrix as OpenGL wants it.
        Rlgl.SetUniformMatrix(view, Matrix4x4.Transpose(passView));
        if (targetSize >= 0)
            SetFloats(targetSize, new Vector4(size, 0, 0), 2);
        if (seconds >= 0)
            SetFloats(seconds, new Vector4(time), 1);
    }

    /// <summary>Uploads a material's uniforms and binds its textures. Unchanged values are skipped.</summary>
    public void Set(Material material, GpuTextures textures)
    {
        foreach (var (name, texture) in material.Textures)
            if (uniforms.TryGetValue(name, out var uniform) && uniform.Slot >= 0)
                textures.Bind(texture, uniform.Slot);

        if (ReferenceEquals(setMaterial, material) && setVersion == material.Version)
            return;
        setMaterial = material;
        setVersion = material.Version;
        foreach (var (name, uniform) in uniforms)
            if (uniform.Slot < 0)
                SetFloats(uniform.Location, material.Values.GetValueOrDefault(name), uniform.Size);
    }

    public void SetFade(Rect clip, Edges fade)
    {
        const float hardEdge = 0.001f;
        var widths = Vector4.Max(new Vector4(fade.Left, fade.Bottom, fade.Right, fade.Top), new Vector4(hardEdge));
        SetFloats(fadeEdges, new Vector4(clip.XMin, clip.YMin, clip.XMax, clip.YMax), 4);
        SetFloats(fadeRates, Vector4.One / widths, 4);
    }

    public void Unload() => Rlgl.UnloadShaderProgram(id);

    private int FindLocation(string name)
    {
        fixed (byte* text = Encoding.UTF8.GetBytes(name + '\0'))
            return Rlgl.GetLocationUniform(id, (sbyte*)text);
    }

    private static void SetFloats(int location, Vector4 value, int size)
    {
        const int OneFloat = 0; // Raylib's types for two, three and four floats are the next numbers.
        if (location >= 0)
            Rlgl.SetUniform(location, &value, OneFloat + size - 1, 1);
    }

    private static void SetSlot(int location, int slot)
    {
        const int Integer = 4;
        if (location >= 0)
            Rlgl.SetUniform(location, &slot, Integer, 1);
    }

    [GeneratedRegex(@"\buniform\s+(?<type>float|vec[234]|sampler2D)\s+(?<name>\w+)(\s*,\s*(?<name>\w+))*")]
    private static partial Regex UniformDeclaration();
}
