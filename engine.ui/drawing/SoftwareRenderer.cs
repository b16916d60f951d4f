using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine.UI;

/// <summary>
/// A software renderer for tools and tests, which needs no window or GPU. It draws every shader as the default one and ignores
/// shape masks.
/// </summary>
public sealed class SoftwareRenderer : IRenderer, IDisposable
{
    private readonly Dictionary<Texture, SKImage> images = [];
    private readonly SKImage white = Upload(1, 1, [new Color32(255, 255, 255)]);
    private SKSurface? surface;

    public void Begin(DrawList list) { }

    public void Draw(DrawList list, in CameraPass pass)
    {
        if (pass.Target is not null)
            return;
        var size = World.Current.Get<Screen>().Size;
        surface ??= SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        if (pass.Background is { } background)
            canvas.Clear(((Color32)background).ToSkia());
        foreach (ref readonly var command in list.Commands.Slice(pass.FirstCommand, pass.CommandCount))
        {
            if (command.Mask != MaskUse.Inside || command.Topology != Topology.Triangles)
                continue;
            canvas.Save();
            if (command.Clip is { } clip)
                canvas.ClipRect(new SKRect(clip.XMin, size.Y - clip.YMax, clip.XMax, size.Y - clip.YMin));
            DrawTriangles(canvas, list, command, pass.View, size);
            canvas.Restore();
        }
    }

    public void End(DrawList list) { }

    public void Copy(RenderTexture from, PixelTexture into) { }

    public void Read(RenderTexture from, Span<Color32> into) => into.Clear();

    public void SavePng(string path)
    {
        using var picture = surface!.Snapshot();
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        data.SaveTo(file);
    }

    public void Dispose()
    {
        foreach (var image in images.Values)
            image.Dispose();
        white.Dispose();
        surface?.Dispose();
    }

    private void DrawTriangles(SKCanvas canvas, DrawList list, in DrawCommand command, in Matrix4x4 view, Vector2 size)
    {
        var image = command.Texture is { } texture ? ImageOf(texture) : white;
        var points = new SKPoint[command.IndexCount];
        var texturePoints = new SKPoint[command.IndexCount];
        var colors = new SKColor[command.IndexCount];
        for (var i = 0; i < points.Length; i++)
        {
            ref readonly var vertex = ref list.Vertices[(int)list.Indices[command.FirstIndex + i]];
            var seen = Vector4.Transform(vertex.Position, view);
            points[i] = new SKPoint((seen.X / seen.W + 1) / 2 * size.X, (1 - seen.Y / seen.W) / 2 * size.Y);
            texturePoints[i] = new SKPoint(vertex.Uv0.X * image.Width, (1 - vertex.Uv0.Y) * image.Height);
            colors[i] = vertex.Color.ToSkia();
        }
        using var shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
        using var paint = new SKPaint
        {
            Shader = shader,
            BlendMode = command.Material.Blend == Blend.Add ? SKBlendMode.Plus : SKBlendMode.SrcOver,
        };
        using var vertices = SKVertices.CreateCopy(SKVertexMode.Triangles, points, texturePoints, colors);
        canvas.DrawVertices(vertices, SKBlendMode.Modulate, paint);
    }

    private SKImage ImageOf(Texture texture)
    {
        if (texture is not PixelTexture pixels || pixels.Pixels.IsEmpty)
            return white;
        if (images.TryGetValue(texture, out var image))
        {
            if (pixels.TakeChangedRows().RowCount == 0)
                return image;
            image.Dispose();
        }
        pixels.TakeChangedRows();
        return images[texture] = Upload(texture.Width, texture.Height, pixels.Pixels);
    }

    private static SKImage Upload(int width, int height, ReadOnlySpan<Color32> pixels)
    {
        // Skia's first row is the highest.
        var rows = new byte[pixels.Length * 4];
        for (var row = 0; row < height; row++)
            MemoryMarshal.AsBytes(pixels.Slice((height - 1 - row) * width, width)).CopyTo(rows.AsSpan(row * width * 4));
        return SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), rows);
    }
}
