using System.Runtime.InteropServices;
using Desktop;

namespace Tests;

public class DirtyRegionsTests(ScaledWindow hiddenWindow)
{
    private const int Size = 512;
    private const int RoundingError = 2;

    private static readonly Color32 White = new(255, 255, 255);
    private static readonly Shader Tinted = new("Tinted", "uniform float red; vec4 shade() { return vec4(red, 0.2, 0.2, 0.5); }");

    [Fact]
    public void OnlyTheOldAndNewAreasOfAMovedQuadAreDirty()
    {
        var dirty = new DirtyRegions();
        int[] dirtyPixels = [.. ((int[])[40, 40, 424]).Select(DrawQuadAt)];
        dirtyPixels.ShouldBe([Size * Size, 0, 2 * 32 * 32]);

        int DrawQuadAt(int position)
        {
            var sketch = new Sketch(Size, Size);
            sketch.Quad(new Rect(0, 0, Size, Size), White);
            sketch.Quad(new Rect(position, position, 16, 16), White);
            dirty.Update(sketch.ToScreenList(), new PixelBox(0, 0, Size, Size), isAllDirty: false);
            return dirty.Regions.ToArray().Sum(static region => region.Area);
        }
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void AChangedTextureIsDirtyUnlessItOnlyGrew(bool isAppendOnly, int regions)
    {
        var dirty = new DirtyRegions();
        var texture = new PixelTexture(2, 2) { IsAppendOnly = isAppendOnly };
        var sketch = new Sketch(Size, Size);
        sketch.Quad(new Rect(40, 40, 16, 16), White, texture);
        var list = sketch.ToScreenList();
        var screen = new PixelBox(0, 0, Size, Size);
        dirty.Update(list, screen, isAllDirty: false);

        texture.MarkChanged();
        dirty.Update(list, screen, isAllDirty: false);

        dirty.Regions.Length.ShouldBe(regions);
    }

    /// <summary>Translucent quads move, swap, are clipped and masked, and their textures and materials change.</summary>
    [Fact]
    public void DrawingOnlyTheChangesGivesTheSameFramesAsDrawingEverything() =>
        hiddenWindow.Do(window =>
        {
            window.Renderer.DrawsOnlyChanges.ShouldBeTrue();
            var partial = DrawRandomFrames(window);
            window.Renderer.DrawsOnlyChanges = false;
            var whole = DrawRandomFrames(window);
            window.Renderer.DrawsOnlyChanges = true;
            window.Renderer.Refresh();
            for (var frame = 0; frame < whole.Count; frame++)
            {
                var difference = partial[frame].Zip(whole[frame], static (a, b) => Math.Abs(a - b)).Max();
                difference.ShouldBeLessThanOrEqualTo(RoundingError, $"in frame {frame}");
            }
        });

    /// <summary>Returns the bytes of each frame.</summary>
    private static List<byte[]> DrawRandomFrames(Window window)
    {
        var random = new Random(1);
        var texture = new PixelTexture(1, 1, [White]);
        var material = new Material(Tinted);
        var quads = Enumerable.Range(0, 12).Select(_ => (Place: RandomRect(), Color: RandomColor())).ToArray();
        var clip = RandomRect();
        var mask = RandomRect();
        List<byte[]> frames = [];
        for (var frame = 0; frame < 30; frame++)
        {
            ChangeOneThing(frame);
            var sketch = new Sketch(Size, Size);
            sketch.Quad(mask, White, mask: MaskUse.Raise, level: 1);
            sketch.Quad(new Rect(0, 0, Size, Size), new Color32(0, 200, 0, 100), level: 1);
            sketch.Quad(new Rect(0, 0, Size, Size), new Color32(0, 0, 200, 100), clip: clip);
            sketch.Quad(new Rect(10, 10, 50, 50), White, texture);
            sketch.Quad(new Rect(400, 400, 50, 50), White, material: material);
            foreach (var (bounds, color) in quads)
                sketch.Quad(bounds, color);

            frames.Add(MemoryMarshal.AsBytes(sketch.DrawOnScreen(window).Pixels).ToArray());
        }
        return frames;

        void ChangeOneThing(int frame)
        {
            var index = random.Next(quads.Length);
            switch (frame % 6)
            {
                case 0:
                    quads[index].Place = RandomRect();
                    break;
                case 1:
                    Array.Reverse(quads);
                    break;
                case 2:
                    clip = RandomRect();
                    break;
                case 3:
                    mask = RandomRect();
                    break;
                case 4:
                    material.Set("red", random.NextSingle());
                    break;
                default:
                    texture.Pixels[0] = RandomColor();
                    texture.MarkChanged();
                    break;
            }
        }

        Rect RandomRect() => new(random.Next(-40, Size), random.Next(-40, Size), random.Next(8, 160), random.Next(8, 160));

        Color32 RandomColor() => new((byte)random.Next(128), (byte)random.Next(128), (byte)random.Next(128), 128);
    }
}
