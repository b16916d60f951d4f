using System.Collections.Concurrent;

namespace Engine.UI;

/// <summary>
/// A GLSL program, known by its name. The source defines <c>vec4 shade()</c>, which returns a colour premultiplied by
/// its alpha; <see cref="Prelude"/> stands before it. Values that a material sets are uniforms that the source declares.
/// </summary>
public sealed class Shader(string name, string source)
{
    /// <summary>What every fragment program can read.</summary>
    public const string Prelude = """
        #version 330
        in vec2 uv0;                // first texture pair
        flat in vec2 uv1;           // second texture pair: the parameters of mesh effects, alike on all corners
        in vec2 corner;             // where the pixel lies in its quad, if the program asks for corners
        in vec4 tint;               // vertex colour, not premultiplied
        out vec4 pixel;
        uniform sampler2D picture;  // the texture of the graphic, white if it has none
        uniform sampler2D behind;   // what was drawn so far, for programs that read it
        uniform vec2 targetSize;    // in pixels; gl_FragCoord.xy / targetSize is the place on "behind"
        uniform float seconds;      // game time
        vec4 tinted(vec4 texel) { return texel * vec4(tint.rgb * tint.a, tint.a); }

        """;

    public const string Main = "\nvoid main() { pixel = shade(); }\n";

    public static readonly Shader Default = new("UI/Default", "vec4 shade() { return tinted(texture(picture, uv0)); }");

    public string Name => name;

    public string Source => source;

    public string FullSource => Prelude + source + Main;

    /// <summary>Reads the picture drawn so far, so the renderer has to copy it first.</summary>
    public bool ReadsBehind { get; init; }

    /// <summary>
    /// Wants to know where in its quad a pixel lies. The mesh effect that uses the program adds a code to the first texture
    /// pair of each corner: (1, 1), (1, 2), (2, 2), (2, 1), round from the first.
    /// </summary>
    public bool ReadsCorners { get; init; }

    /// <summary>Moves by itself, so a screen that shows it is never still.</summary>
    public bool IsAnimated { get; init; }

    public override string ToString() => name;
}

/// <summary>The programs of a world by name.</summary>
public sealed class Shaders
{
    private readonly ConcurrentDictionary<string, Shader> byName = new() { [Shader.Default.Name] = Shader.Default };

    public void Add(Shader shader) => byName[shader.Name] = shader;

    public Shader? Find(string name) => byName.GetValueOrDefault(name);
}
