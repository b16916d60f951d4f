using SkiaSharp;

namespace Engine.UI;

/// <summary>One cut of a type family, such as its bold.</summary>
public sealed class FontFace(string name, SKTypeface typeface)
{
    public string Name => name;

    public SKTypeface Typeface => typeface;

    public static FontFace Load(string path) =>
        new(Path.GetFileNameWithoutExtension(path), SKTypeface.FromFile(path) ?? throw new InvalidDataException($"{path} is no font"));

    public override string ToString() => name;
}
