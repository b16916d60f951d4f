using System.Numerics;

/// <summary>Dissolves the graphic of its object and brings it back, over and over, with an edge of a random colour.</summary>
public sealed class VFX_Test_Card_Dissolve : Component
{
    /// <summary>The amount at which the dissolve turns back. It grows by 1 in a second, and at 1 nothing is left.</summary>
    public float animSpeed = 1;

    /// <summary>The material reads its noise from a texture, which gets a random offset.</summary>
    public bool isTextureShader;

    private float randStart;
    private Material mat = null!;

    protected override void OnStarted()
    {
        var random = World.Random;
        var rend = Object.Get<Graphic>()!;
        mat = rend.OwnMaterial;
        randStart = random.NextSingle();
        mat.Set("_EdgeColor", Color.FromHsv(random.NextSingle(), saturation: 1, float.Lerp(0.5f, 1, random.NextSingle())));
        if (isTextureShader)
            mat.Set("_DissolveMaskOffset", new Vector2(random.NextSingle(), random.NextSingle()));
    }

    protected override void OnUpdate()
    {
        var phase = (float)((Clock.Time + randStart) % (2 * animSpeed));
        mat.Set("_DissolveAmount", animSpeed - Math.Abs(phase - animSpeed));
    }
}
