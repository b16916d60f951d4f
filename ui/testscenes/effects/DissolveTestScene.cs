/// <summary>Cards that dissolve by noise, which is either computed in the shader or read from a texture.</summary>
public static class DissolveTestScene
{
    private const int Columns = 5;
    private const int Rows = 2;
    private const float CardWidth = 184;
    private const int MaskSize = 32;

    /// <summary>Follows a definition of <c>float noiseAt(vec2)</c>, which varies between 0 and 1 once in a unit.</summary>
    private const string DissolveSource = """

        uniform vec4 _EdgeColor;
        uniform float _DissolveAmount;
        vec4 shade()
        {
            vec2 at = uv0 * vec2(5.0, 7.0);
            float noise = 0.6 * noiseAt(at) + 0.28 * noiseAt(at * 2.3) + 0.12 * noiseAt(at * 5.1);
            float left = noise - _DissolveAmount;
            vec4 face = tinted(texture(picture, uv0));
            vec4 edge = vec4(_EdgeColor.rgb * 1.5 * face.a, face.a);
            return min(mix(edge, face, smoothstep(0.02, 0.07, left)), 1.0) * smoothstep(0.0, 0.01, left);
        }
        """;

    private static readonly Shader MathShader = new(
        "Test/DissolveMath",
        """
        float hash(vec2 cell)
        {
            uint bits = uint(cell.x) * 374761393u + uint(cell.y) * 668265263u;
            bits = (bits ^ bits >> 13u) * 1274126177u;
            return float(bits >> 16u) / 65535.0;
        }
        float noiseAt(vec2 at)
        {
            vec2 cell = floor(at);
            vec2 part = smoothstep(0.0, 1.0, fract(at));
            float lower = mix(hash(cell), hash(cell + vec2(1, 0)), part.x);
            float upper = mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), part.x);
            return mix(lower, upper, part.y);
        }
        """ + DissolveSource
    );

    private static readonly Shader TextureShader = new(
        "Test/DissolveTexture",
        """
        uniform sampler2D _DissolveMask;
        uniform vec2 _DissolveMaskOffset;
        float noiseAt(vec2 at) { return texture(_DissolveMask, at / vec2(textureSize(_DissolveMask, 0)) + _DissolveMaskOffset).r; }
        """ + DissolveSource
    );

    public static SceneObject Build()
    {
        var masked = new Material(TextureShader);
        masked.Set("_DissolveMask", CreateMask());
        var camera = new VFX_Test_Card_DissolveCamera
        {
            MathNoise = BuildCards("Math noise", new Material(MathShader)),
            TextureNoise = BuildCards("Texture noise", masked),
        };
        var screen = ScreenFrame.Create("Cards", camera.MathNoise, camera.TextureNoise);
        return UIRoot.Canvas(TestScenes.Dissolve, UILayers.Screen, screen, camera.Build());
    }

    private static PixelTexture CreateMask()
    {
        var mask = new PixelTexture(MaskSize, MaskSize) { Repeats = true };
        foreach (ref var pixel in mask.Pixels)
            pixel = (Color32)new Color(World.Current.Random.NextSingle(), 0, 0);
        mask.MarkChanged();
        return mask;
    }

    private static SceneObject BuildCards(string name, Material material)
    {
        var cards = new SceneObject(name) { Rect = Rects.Fill() };
        foreach (var (index, card) in CardsAsset.Instance.AllCards.Take(Columns * Rows).Index())
        {
            var (row, column) = Math.DivRem(index, Columns);
            cards.Add(
                BoardParts.Place(
                    "Card",
                    Rects.FromTopLeft(140 + column * 204, 156 + row * 274, CardWidth, CardWidth * BoardParts.CardAspect),
                    new RawImage { Material = material },
                    new UICardSimple { Asset = card },
                    new VFX_Test_Card_Dissolve { isTextureShader = material.Shader == TextureShader }
                )
            );
        }
        return cards;
    }
}
