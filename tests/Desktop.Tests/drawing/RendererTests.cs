using System.Numerics;

namespace Tests;

public class RendererTests(ScaledWindow hiddenWindow)
{
    private static readonly Color32 Red = new(200, 60, 40);
    private static readonly Color32 Blue = new(40, 80, 200);
    private static readonly Color32 White = new(255, 255, 255);

    [Fact]
    public void DrawsQuadsAndText() =>
        ApprovedScreenshot.Check(
            hiddenWindow.Do(window =>
            {
                var sketch = new Sketch(320, 120);
                sketch.Quad(new Rect(10, 10, 300, 30), new Color32(202, 160, 90, 128));
                Write(
                    sketch,
                    "Kilnmaw deals 4 damage",
                    12,
                    70,
                    28,
                    new GlyphStyle
                    {
                        OutlineWidth = 0.06f,
                        OutlineColor = new Color32(42, 15, 24),
                        ShadowOffset = new Vector2(0, -0.07f),
                        ShadowBlur = 0.03f,
                        ShadowColor = new Color32(0, 0, 0, 200),
                    }
                );
                Write(sketch, "Kilnmaw deals 4 damage", 12, 70, 28, default);
                Write(sketch, "At the start of your turn, turn this card.", 14, 20, 14, default);
                return sketch.Draw(window, new Color(0.16f, 0.06f, 0.1f));
            }),
            "Quads and text"
        );

    [Fact]
    public void MasksCutByShapeAndNest() =>
        hiddenWindow.Do(window =>
        {
            var sketch = new Sketch(64, 64);
            sketch.Quad(new Rect(8, 8, 40, 40), White, mask: MaskUse.Raise, level: 1);
            sketch.Quad(new Rect(24, 24, 40, 40), White, mask: MaskUse.Raise, level: 2);
            sketch.Quad(new Rect(0, 0, 64, 64), Red, level: 2);
            sketch.Quad(new Rect(24, 24, 40, 40), White, mask: MaskUse.Lower, level: 2);
            sketch.Quad(new Rect(0, 0, 64, 20), Blue, level: 1);
            sketch.Quad(new Rect(8, 8, 40, 40), White, mask: MaskUse.Lower, level: 1);
            sketch.Quad(new Rect(0, 60, 4, 4), White);
            var picture = sketch.Draw(window);
            At(picture, 30, 30).ShouldBe(Red);
            At(picture, 50, 50).ShouldBe(Black); // in the inner shape, outside the outer one
            At(picture, 10, 10).ShouldBe(Blue);
            At(picture, 4, 10).ShouldBe(Black);
            At(picture, 10, 30).ShouldBe(Black);
            At(picture, 1, 62).ShouldBe(White);
        });

    [Fact]
    public void AShaderReadsTheBackgroundAndItsOwnParameters() =>
        hiddenWindow.Do(window =>
        {
            var swap = new Material(
                new Shader(
                    "Swap",
                    "uniform float spare, strength; uniform vec2 unset; uniform vec3 lamp; vec4 shade() { vec4 b = texture(behind, gl_FragCoord.xy / targetSize); return vec4(b.b * strength, b.g, b.r, 1.0) * vec4(lamp, 1.0); }"
                )
                {
                    ReadsBehind = true,
                }
            );
            swap.Set("strength", 1);
            swap.Set("lamp", Vector4.One);
            var sketch = new Sketch(32, 32);
            sketch.Quad(new Rect(0, 0, 32, 32), Red);
            sketch.Quad(new Rect(0, 0, 16, 32), White, material: swap);
            sketch.Quad(new Rect(0, 0, 16, 16), White, material: swap);
            var picture = sketch.Draw(window);
            At(picture, 20, 20).ShouldBe(Red);
            At(picture, 8, 24).ShouldBe(new Color32(40, 60, 200));
            At(picture, 8, 8).ShouldBe(Red);

            swap.Set("strength", 0);
            At(sketch.Draw(window), 8, 24).ShouldBe(new Color32(0, 60, 200));
        });

    [Fact]
    public void ABrokenShaderIsLoggedAndAffectsOnlyItsOwnGraphics() =>
        hiddenWindow.Do(window =>
        {
            using var world = new World();
            using var current = world.Enter();
            var log = new List<string>();
            world.Log.Written += (_, text, _) => log.Add(text);
            var sketch = new Sketch(8, 8);
            sketch.Quad(new Rect(0, 0, 8, 8), Red);
            sketch.Quad(new Rect(0, 0, 8, 8), Blue, material: new Material(new Shader("Broken", "vec4 shade() { return nonsense; }")));
            At(sketch.Draw(window), 4, 4).ShouldBe(Red);
            log.ShouldContain(text => text.Contains("Broken"));
            log.ShouldContain(text => text.Contains("nonsense"));
        });

    [Fact]
    public void ColoursAreBlendedByTheirBlendMode() =>
        hiddenWindow.Do(window =>
        {
            var sketch = new Sketch(40, 8);
            sketch.Quad(new Rect(0, 0, 40, 8), new Color32(100, 100, 100));
            var half = new Color32(200, 100, 0, 128);
            sketch.Quad(new Rect(0, 0, 10, 8), half);
            sketch.Quad(new Rect(10, 0, 10, 8), half, material: new Material(Shader.Default) { Blend = Blend.Add });
            sketch.Quad(new Rect(20, 0, 10, 8), half, material: new Material(Shader.Default) { Blend = Blend.Multiply });
            sketch.Quad(new Rect(30, 0, 10, 8), half, material: new Material(Shader.Default) { Blend = Blend.Replace });
            var picture = sketch.Draw(window);
            ShouldBeNear(At(picture, 5, 4), new Color32(150, 100, 50));
            ShouldBeNear(At(picture, 15, 4), new Color32(200, 150, 100));
            ShouldBeNear(At(picture, 25, 4), new Color32(89, 70, 50));
            ShouldBeNear(At(picture, 35, 4), new Color32(100, 50, 0, 128));
        });

    [Fact]
    public void APictureCopiedFromATargetIsDrawnSmallerFromItsMipmaps() =>
        hiddenWindow.Do(window =>
        {
            // One-pixel stripes turn grey at a quarter of their size only if the mipmaps were built.
            var stripes = new Sketch(64, 64);
            for (var x = 0; x < 64; x += 2)
                stripes.Quad(new Rect(x, 0, 1, 64), White);
            stripes.Draw(window);
            var card = new PixelTexture(64, 64) { HasMipmaps = true };
            window.Renderer.Copy(stripes.Target, card);

            var sketch = new Sketch(16, 16);
            sketch.Quad(new Rect(0, 0, 16, 16), White, card);
            ShouldBeNear(At(sketch.Draw(window), 7, 7), new Color32(128, 128, 128));
        });

    [Theory]
    [InlineData(64, 64)]
    [InlineData(60, 4)] // has odd widths, and runs out of rows first
    public void AnUploadedTextureKeepsItsAverageColourInItsSmallestMipmap(int width, int height) =>
        hiddenWindow.Do(window =>
        {
            var stripes = new PixelTexture(width, height) { HasMipmaps = true };
            for (var i = 0; i < stripes.Pixels.Length; i++)
                stripes.Pixels[i] = i % 4 == 0 ? Red : Blue;

            var sketch = new Sketch(1, 1);
            sketch.Quad(new Rect(0, 0, 1, 1), White, stripes);
            ShouldBeNear(At(sketch.Draw(window), 0, 0), new Color32(80, 75, 160));
        });

    [Fact]
    public void CopiesThatReplaceForgottenOnesShareNoTexture() =>
        hiddenWindow.Do(window =>
        {
            var kept = CopyOf(White);
            ForgetACopy();
            GC.Collect();
            GC.WaitForPendingFinalizers();
            var red = CopyOf(Red);
            var blue = CopyOf(Blue);

            ColourOf(kept).ShouldBe(White);
            ColourOf(red).ShouldBe(Red);
            ColourOf(blue).ShouldBe(Blue);

            void ForgetACopy() => CopyOf(Black);

            PixelTexture CopyOf(Color32 colour)
            {
                var face = new Sketch(16, 16);
                face.Quad(new Rect(0, 0, 16, 16), colour);
                face.Draw(window);
                var copy = new PixelTexture(16, 16) { HasMipmaps = true };
                window.Renderer.Copy(face.Target, copy);
                return copy;
            }

            Color32 ColourOf(Texture texture)
            {
                var sketch = new Sketch(4, 4);
                sketch.Quad(new Rect(0, 0, 4, 4), White, texture);
                return At(sketch.Draw(window), 1, 1);
            }
        });

    [Fact]
    public void LinesAndPointsCarryTheirOwnColours() =>
        hiddenWindow.Do(window =>
        {
            var sketch = new Sketch(16, 16);
            sketch.Add(
                new DrawCommand { Material = Material.Default, Topology = Topology.Lines },
                [0, 1],
                new Vertex(new Vector3(0, 4.5f, 0), Red, default),
                new Vertex(new Vector3(16, 4.5f, 0), Red, default)
            );
            sketch.Add(
                new DrawCommand { Material = Material.Default, Topology = Topology.Points },
                [0],
                new Vertex(new Vector3(8.5f, 10.5f, 0), Blue, default)
            );
            var picture = sketch.Draw(window);
            At(picture, 8, 4).ShouldBe(Red);
            At(picture, 8, 10).ShouldBe(Blue);
            At(picture, 8, 7).ShouldBe(Black);
        });

    [Fact]
    public void ATargetThatWasShownBeforeItWasDrawnGetsItsTextures() =>
        hiddenWindow.Do(window =>
        {
            // A card's face is drawn once only: a texture missing then would be missing for good.
            var face = new Sketch(4, 4);
            face.Quad(new Rect(0, 0, 4, 4), White, new PixelTexture(1, 1, [Red]));
            var screen = new Sketch(4, 4);
            screen.Quad(new Rect(0, 0, 4, 4), White, face.Target);
            screen.Draw(window);
            At(face.Draw(window, before: screen.Target), 1, 1).ShouldBe(Red);
        });

    [Fact]
    public void ChangedRowsOfATextureReachTheGpu() =>
        hiddenWindow.Do(window =>
        {
            var texture = new PixelTexture(4, 4) { IsPixelated = true };
            var sketch = new Sketch(4, 4);
            sketch.Quad(new Rect(0, 0, 4, 4), White, texture);
            At(sketch.Draw(window), 1, 2).ShouldBe(Black);
            texture.Pixels[2 * 4 + 1] = Red;
            texture.MarkChanged(2, 1);
            At(sketch.Draw(window), 1, 2).ShouldBe(Red);
        });

    private static readonly Color32 Black = new(0, 0, 0);

    private static Color32 At(PixelTexture picture, int x, int y) => picture.Pixels[y * picture.Width + x];

    private static void ShouldBeNear(Color32 color, Color32 expected)
    {
        var distance = Math.Max(
            Math.Max(Math.Abs(color.R - expected.R), Math.Abs(color.G - expected.G)),
            Math.Max(Math.Abs(color.B - expected.B), Math.Abs(color.A - expected.A))
        );
        distance.ShouldBeLessThanOrEqualTo(2, $"{color} is not {expected}");
    }

    private static void Write(Sketch sketch, string text, float x, float y, float size, GlyphStyle style)
    {
        var face = FontFace.Load(
            Path.Combine(AppContext.BaseDirectory, size > 20 ? "Grenze-ExtraBold.ttf" : "FiraSansCondensed-Medium.ttf")
        );
        using var font = new SkiaSharp.SKFont(face.Typeface, size) { Subpixel = true, Hinting = SkiaSharp.SKFontHinting.None };
        var atlas = new GlyphAtlas();
        var glyphs = face.Typeface.GetGlyphs(text);
        var widths = font.GetGlyphWidths(glyphs);
        for (var i = 0; i < glyphs.Length; i++, x += widths[i - 1])
        {
            var pen = MathF.Floor(x * 4 + 0.5f) / 4;
            var image = atlas.Find(new GlyphKey(face, size, glyphs[i], style, (byte)((pen - MathF.Floor(pen)) * 4)));
            if (image.Texture is not null)
                sketch.Quad(
                    new Rect(new Vector2(MathF.Floor(pen), y) + image.Offset, image.Size),
                    new Color32(243, 232, 210),
                    image.Texture,
                    image.Uv
                );
        }
    }
}
