using System.Numerics;

/// <summary>
/// Scrolls a texture of the object's own material. The shader reads the offset from the vec2 "<see cref="textureName"/>Offset".
/// </summary>
public sealed class VFX_ScrollTexture : Component
{
    /// <summary>Used for objects without a material: repeats their texture at the offset.</summary>
    private static readonly Material Scrolling = new(
        new Shader(
            "VFX/Scroll",
            "uniform vec2 _MainTexOffset; vec4 shade() { return tinted(texture(picture, fract(uv0 + _MainTexOffset))); }"
        )
    );

    /// <summary>Texture sizes per second.</summary>
    public Vector2 uvAnimationRate = new(1, 0);
    public string textureName = "_MainTex";
    public Vector2 uvOffset;
    public bool randomStartU;
    public bool randomStartV;

    private Drawable? rend;
    private string uniformName = "";

    protected override void OnEnabled()
    {
        rend = Object.Get<Drawable>();
        if (rend is null)
            return;

        rend.Material ??= Scrolling;
        uniformName = textureName + "Offset";
        if (randomStartU)
            uvOffset.X = World.Random.NextSingle();
        if (randomStartV)
            uvOffset.Y = World.Random.NextSingle();
    }

    protected override void OnUpdate()
    {
        uvOffset += uvAnimationRate * Clock.Step;
        if (rend != null && rend.IsEnabled)
            rend.OwnMaterial.Set(uniformName, uvOffset);
    }
}
