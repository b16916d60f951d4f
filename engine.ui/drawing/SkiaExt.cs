using SkiaSharp;

namespace Engine.UI;

public static class SkiaExt
{
    public static SKColor ToSkia(this Color32 color) => new(color.R, color.G, color.B, color.A);
}
