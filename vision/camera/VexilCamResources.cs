namespace Tarvel;

/// <summary>The shaders of the camera's preview.</summary>
public sealed class VexilCamResources
{
    public static VexilCamResources Instance => World.Current.Get<VexilCamResources>();

    public Shader previewBlack { get; } = new("VexilCam/Black", "vec4 shade() { return vec4(0.0, 0.0, 0.0, 1.0); }");

    /// <summary>A luminance plane, and a chroma plane with V before U.</summary>
    public Shader previewNV21 { get; } = CreateYuvShader("VexilCam/NV21", chromaOrder: "gr");

    /// <summary>The same with U before V.</summary>
    public Shader preview420YpCbCr8 { get; } = CreateYuvShader("VexilCam/420YpCbCr8", chromaOrder: "rg");

    public Shader previewRGB { get; } =
        new("VexilCam/RGB", "uniform sampler2D _MainTex;\nvec4 shade() { return vec4(texture(_MainTex, uv0).rgb, 1.0); }");

    // BT.601 with luminance from 16 to 235.
    private static Shader CreateYuvShader(string name, string chromaOrder) =>
        new(
            name,
            $$"""
            uniform sampler2D _MainTex;
            uniform sampler2D _UVChannels;
            vec4 shade()
            {
                float y = 1.164 * (texture(_MainTex, uv0).r - 16.0 / 255.0);
                vec2 uv = texture(_UVChannels, uv0).{{chromaOrder}} - 128.0 / 255.0;
                return vec4(y + 1.596 * uv.y, y - 0.391 * uv.x - 0.813 * uv.y, y + 2.018 * uv.x, 1.0);
            }
            """
        );
}
